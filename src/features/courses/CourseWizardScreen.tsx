import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CourseWizardScreen() {
  return <PlaceholderScreen name="CourseWizardScreen" />;
}
