import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function AchievementsScreen() {
  return <PlaceholderScreen name="AchievementsScreen" />;
}
