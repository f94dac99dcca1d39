export { CareEventDetailScreen as default } from '@/features/family/CareEventDetailScreen';
