export { CourseWizardScreen as default } from '@/features/courses/CourseWizardScreen';
