import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CabinetScreen() {
  return <PlaceholderScreen name="CabinetScreen" />;
}
