import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function MemberDetailScreen() {
  return <PlaceholderScreen name="MemberDetailScreen" />;
}
