export { ShoppingListScreen as default } from '@/features/cabinet/ShoppingListScreen';
