export { CourseAdvancedEditScreen as default } from '@/features/courses/CourseAdvancedEditScreen';
