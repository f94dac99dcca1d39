export { CabinetDetailScreen as default } from '@/features/cabinet/CabinetDetailScreen';
