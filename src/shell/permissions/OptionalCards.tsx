/*
 * Shows the camera and install-packages permissions as cards in one settings group, deriving
 * visibility, badge and granted state from the snapshot on every render. The two cards differ in
 * who acts: a camera press goes to the parent's callback, and the parent also supplies the busy
 * state, while the install card opens the settings itself and shows no busy state.
 */
import { SettingsGroup } from '@/components/settings/SettingsGroup';
import { useAppTranslation } from '@/core/useAppTranslation';
import { isBlockedInBrowser, whyCameraIsBlocked } from '@/notifications/blockedInBrowser';
import { openUnknownSourcesSettings } from '@/notifications/permissions';
import type { PermissionsSnapshot } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { PermissionCard } from './PermissionCard';
import { isGranted, isSupported } from './readiness';
import { statusBadgeProps } from './statusBadge';

interface OptionalCardsProps {
  permissions: PermissionsSnapshot;
  isAsking: boolean;
  /**
   * Called under either label of the camera button: canAskAgain changes the text and icon, not the
   * callback, so the receiver must also handle a camera that can no longer be asked for.
   */
  onRequestCamera: () => void;
}

/** What other features use. */
export function OptionalCards({ permissions, isAsking, onRequestCamera }: OptionalCardsProps) {
  const { t } = useAppTranslation('auth');
  const { camera, installPackages } = permissions;
  // Whoever wonders why the browser does not offer his camera reads here that it finds none.
  const isCameraShown = isSupported(camera) || isBlockedInBrowser(camera);
  // Without this return the group's title would stand above no cards. One visible card is enough
  // to keep the group.
  if (!isCameraShown && !isSupported(installPackages)) return null;

  return (
    <SettingsGroup rawChildren title={t('permissions.sections.optional')}>
      {isCameraShown && (
        <PermissionCard
          icon="sys-camera"
          title={t('permissions.cards.camera.title')}
          why={t('permissions.cards.camera.why')}
          badge={statusBadgeProps(camera, t, { optional: true })}
          granted={isGranted(camera)}
          blockedInBrowser={isBlockedInBrowser(camera) && whyCameraIsBlocked(camera.status)}
          actionLabel={t(
            camera.canAskAgain
              ? 'permissions.cards.camera.actionAllow'
              : 'permissions.cards.camera.actionSettings',
          )}
          actionIcon={camera.canAskAgain ? 'sys-camera' : undefined}
          loading={isAsking}
          onAction={onRequestCamera}
          testID="permission-camera"
        />
      )}
      {isSupported(installPackages) && (
        <PermissionCard
          icon="sys-sync"
          title={t('permissions.cards.installApk.title')}
          why={t('permissions.cards.installApk.why')}
          badge={statusBadgeProps(installPackages, t, { special: true, optional: true })}
          granted={isGranted(installPackages)}
          actionLabel={t('permissions.cards.installApk.action')}
          onAction={() => inBackground(openUnknownSourcesSettings)}
          testID="permission-installs"
        />
      )}
    </SettingsGroup>
  );
}
