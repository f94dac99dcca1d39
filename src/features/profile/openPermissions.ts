import { openScreen } from '@/shell/navigation/openScreen';

/** Opens the setup of the permissions, which then leads back here. */
export function openPermissions(): void {
  openScreen({ pathname: '/permissions-setup', params: { from: 'settings' } });
}
