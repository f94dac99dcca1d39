import { Banner } from '@/components/layout/Banner';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { holdsRecords } from '@/domain/records/emptySnapshot';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { handleExportBackup } from '../saving/saveBackup';

/**
 * A family kept without an account does not move into one, and no way leads back to it: signing out erases it. A
 * backup can only be taken before signing in.
 */
export function LocalDataWarning() {
  const { t } = useAppTranslation('profile');
  const hasLocalData = useKalvioStore(
    ({ authMode, snapshot }) => authMode === 'local-only' && holdsRecords(snapshot),
  );
  const { run } = useSingleFlight<'export'>();
  if (!hasLocalData) return null;
  return (
    <Banner
      tone="warning"
      message={t('security.localDataWarning')}
      actionLabel={t('security.saveBackupTitle')}
      onAction={() => inBackground(() => run('export', handleExportBackup))}
      testID="auth-local-data-warning"
    />
  );
}
