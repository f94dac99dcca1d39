export { CourseDetailScreen as default } from '@/features/courses/CourseDetailScreen';
