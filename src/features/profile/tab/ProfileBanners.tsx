import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, SettingsIconTile, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CardTexts } from '../CardTexts';
import { openPermissions } from '../openPermissions';
import { PressableCard } from '../PressableCard';

const openUpdates = () => openScreen('/profile/updates');

/** Shown while there is an update, which one press leads to. */
export function UpdateBanner() {
  const { colors } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const hasUpdate = useKalvioStore((state) => state.availableUpdate !== null);
  if (!hasUpdate) return null;
  return (
    <PressableCard
      onPress={openUpdates}
      borderColor={colors.primary}
      beside={<Button size="sm" label={t('main.updateAction')} onPress={openUpdates} />}
    >
      <SettingsIconTile icon="sys-ota" tone="primary" />
      <CardTexts title={t('main.updateAvailableTitle')} subtitle={t('main.updateAvailableSubtitle')} />
    </PressableCard>
  );
}

/** Shown while reminders may not arrive. */
export function PermissionsBanner() {
  const { colors } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const health = useKalvioStore((state) => state.permissionHealth);
  if (!health || (!health.resetAfterUpdate && health.criticalIssues.length === 0)) return null;
  return (
    <PressableCard onPress={openPermissions} borderColor={colors.warning}>
      <SettingsIconTile icon="status-attention" tone="warning" />
      <CardTexts
        title={t('main.checkPermissionsTitle')}
        subtitle={t(
          health.resetAfterUpdate
            ? 'main.checkPermissionsResetSubtitle'
            : 'main.checkPermissionsDefaultSubtitle',
        )}
      />
      <DecorativeIcon name="sys-chevron-right" size={18} color={colors.onSurfaceVariant} appearance="glyph" />
    </PressableCard>
  );
}
