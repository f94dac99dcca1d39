import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function FamilyScreen() {
  return <PlaceholderScreen name="FamilyScreen" />;
}
