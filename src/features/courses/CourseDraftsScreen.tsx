import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CourseDraftsScreen() {
  return <PlaceholderScreen name="CourseDraftsScreen" />;
}
