import { openScreen } from '@/features/family/openScreen';

/** Opens the setup of the permissions, which then leads back here. */
export function openPermissions(): void {
  openScreen({ pathname: '/permissions-setup', params: { from: 'settings' } });
}
