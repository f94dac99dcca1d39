import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CabinetDetailScreen() {
  return <PlaceholderScreen name="CabinetDetailScreen" />;
}
