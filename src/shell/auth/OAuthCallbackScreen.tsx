import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function OAuthCallbackScreen() {
  return <PlaceholderScreen name="OAuthCallbackScreen" />;
}
