import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function FamilyInviteScreen() {
  return <PlaceholderScreen name="FamilyInviteScreen" />;
}
