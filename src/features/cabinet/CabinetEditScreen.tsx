import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CabinetEditScreen() {
  return <PlaceholderScreen name="CabinetEditScreen" />;
}
