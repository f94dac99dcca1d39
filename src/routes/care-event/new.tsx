export { NewCareEventScreen as default } from '@/features/family/NewCareEventScreen';
