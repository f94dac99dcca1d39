import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function NewCareEventScreen() {
  return <PlaceholderScreen name="NewCareEventScreen" />;
}
