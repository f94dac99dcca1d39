export { CourseDraftsScreen as default } from '@/features/courses/CourseDraftsScreen';
