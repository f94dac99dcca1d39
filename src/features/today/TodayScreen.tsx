import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function TodayScreen() {
  return <PlaceholderScreen name="TodayScreen" />;
}
