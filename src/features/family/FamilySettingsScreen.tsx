import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function FamilySettingsScreen() {
  return <PlaceholderScreen name="FamilySettingsScreen" />;
}
