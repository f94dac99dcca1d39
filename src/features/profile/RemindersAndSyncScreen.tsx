import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function RemindersAndSyncScreen() {
  return <PlaceholderScreen name="RemindersAndSyncScreen" />;
}
