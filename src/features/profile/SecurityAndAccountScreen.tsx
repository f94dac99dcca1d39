import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function SecurityAndAccountScreen() {
  return <PlaceholderScreen name="SecurityAndAccountScreen" />;
}
