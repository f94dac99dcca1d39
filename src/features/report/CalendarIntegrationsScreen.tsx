import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function CalendarIntegrationsScreen() {
  return <PlaceholderScreen name="CalendarIntegrationsScreen" />;
}
