export { PetDetailScreen as default } from '@/features/family/PetDetailScreen';
