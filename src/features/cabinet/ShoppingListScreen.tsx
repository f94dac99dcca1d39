import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function ShoppingListScreen() {
  return <PlaceholderScreen name="ShoppingListScreen" />;
}
