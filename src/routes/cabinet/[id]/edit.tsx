export { CabinetEditScreen as default } from '@/features/cabinet/CabinetEditScreen';
