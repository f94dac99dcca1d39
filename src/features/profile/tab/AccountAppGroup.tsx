import { appConfig, buildSettings } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { Account } from './useAccount';

interface AccountAppGroupProps {
  account: Account;
  onSupport: () => void;
}

export function AccountAppGroup({ account, onSupport }: AccountAppGroupProps) {
  const { t } = useAppTranslation('profile');
  const hasUpdate = useKalvioStore((state) => state.availableUpdate !== null);
  const { isSignedIn, isSupporter } = account;
  return (
    <SettingsGroup title={t('main.accountAndAppGroup')}>
      <SettingsRow
        icon="sys-passkey"
        title={t('main.accountAndBackup')}
        rightValue={t(isSignedIn ? 'main.accountCloud' : 'main.accountLocal')}
        rightValueTone={isSignedIn ? 'success' : 'muted'}
        onPress={() => openScreen('/profile/security')}
      />
      <SettingsRow
        icon="sys-ota"
        iconTone={hasUpdate ? 'primary' : 'neutral'}
        title={t('main.appUpdates')}
        rightValue={`v${appConfig.appVersion}`}
        badgeLabel={hasUpdate ? t('main.updateBadgeNew') : undefined}
        badgeTone="primary"
        onPress={() => openScreen('/profile/updates')}
      />
      <SettingsRow
        icon="sys-help"
        title={t('main.contactDeveloper')}
        rightValue={buildSettings.supportHandle}
        onPress={() => useKalvioStore.getState().setFeedbackModalOpen(true)}
      />
      <SettingsRow
        isLast
        icon="sys-heart-pulse"
        iconTone="primary"
        title={t(isSupporter ? 'main.supportProjectSupporter' : 'main.supportProject')}
        rightValue={isSupporter ? undefined : t('main.supportProjectRight')}
        badgeLabel={isSupporter ? t('main.supportProjectBadgeSupporter') : undefined}
        badgeTone="primary"
        onPress={onSupport}
      />
    </SettingsGroup>
  );
}
