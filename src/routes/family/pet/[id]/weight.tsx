export { PetWeightChartScreen as default } from '@/features/family/PetWeightChartScreen';
