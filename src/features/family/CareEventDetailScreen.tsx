import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CareEventDetailScreen() {
  return <PlaceholderScreen name="CareEventDetailScreen" />;
}
