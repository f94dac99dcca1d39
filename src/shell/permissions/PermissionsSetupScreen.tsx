import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function PermissionsSetupScreen() {
  return <PlaceholderScreen name="PermissionsSetupScreen" />;
}
