import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function IntakeDetailScreen() {
  return <PlaceholderScreen name="IntakeDetailScreen" />;
}
