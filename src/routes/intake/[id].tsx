export { IntakeDetailScreen as default } from '@/features/courses/IntakeDetailScreen';
