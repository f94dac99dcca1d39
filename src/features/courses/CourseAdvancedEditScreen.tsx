import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CourseAdvancedEditScreen() {
  return <PlaceholderScreen name="CourseAdvancedEditScreen" />;
}
