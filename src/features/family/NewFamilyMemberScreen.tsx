import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function NewFamilyMemberScreen() {
  return <PlaceholderScreen name="NewFamilyMemberScreen" />;
}
