import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function SystemStatesScreen() {
  return <PlaceholderScreen name="SystemStatesScreen" />;
}
