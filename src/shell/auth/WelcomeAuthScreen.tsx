import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function WelcomeAuthScreen() {
  return <PlaceholderScreen name="WelcomeAuthScreen" />;
}
