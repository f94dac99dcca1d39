import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function AppUpdatesScreen() {
  return <PlaceholderScreen name="AppUpdatesScreen" />;
}
