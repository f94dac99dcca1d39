export { CabinetScreen as default } from '@/features/cabinet/CabinetScreen';
