import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function IntakePrivacyScreen() {
  return <PlaceholderScreen name="IntakePrivacyScreen" />;
}
