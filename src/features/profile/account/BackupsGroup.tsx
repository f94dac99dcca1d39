import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { downloadOrShareTextFile } from '@/data/export/exportFiles';
import { kalvioApi } from '@/data/server/kalvioApi';
import {
  Button,
  ConfirmDialog,
  SettingsCollapsibleRow,
  SettingsGroup,
  SettingsRow,
  TextInputField,
} from '@/design';
import { handleExportBackup, JSON_TYPE } from '@/shell/saving/saveBackup';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf, storeText } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { AccountChanges } from './useAccountChanges';

const LINES_SHOWN = 5;

const store = useKalvioStore.getState;

/** The family's data as a file, and back from one. */
export function BackupsGroup({ changes: { setError } }: { changes: AccountChanges }) {
  const { t } = useAppTranslation('profile');
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const { run } = useSingleFlight<'export'>();

  const handleExportServerAccount = async () => {
    const accessToken = accessTokenOf(store());
    if (!accessToken) return;
    const answer = await kalvioApi.exportServerAccount(accessToken);
    if (!answer.ok) {
      setError(answer.message);
      return;
    }
    const text = JSON.stringify(answer.data, null, 2);
    const isShared = await downloadOrShareTextFile('kalvio-server-export.json', text, JSON_TYPE);
    store().showToast(t(isShared ? 'security.serverExportSavedToast' : 'security.fileSaveFailedToast'));
  };
  const start = (task: () => Promise<void>) => inBackground(() => run('export', task));
  return (
    <SettingsGroup title={t('security.backupsGroup')}>
      <SettingsRow
        icon="sys-save"
        title={t('security.saveBackupTitle')}
        rightValue="JSON"
        onPress={() => start(handleExportBackup)}
        testID="account-save-backup"
      />
      {isSignedIn && (
        <SettingsRow
          icon="sys-share"
          title={t('security.downloadCloudDataTitle')}
          rightValue="JSON"
          onPress={() => start(handleExportServerAccount)}
          testID="account-cloud-data"
        />
      )}
      <RestoreRow setError={setError} />
    </SettingsGroup>
  );
}

function RestoreRow({ setError }: Pick<AccountChanges, 'setError'>) {
  const { t } = useAppTranslation('profile');
  const [expanded, setExpanded] = useState(false);
  const [text, setText] = useState('');
  const [asksToReplace, setAsksToReplace] = useState(false);
  const { running, run } = useSingleFlight<'restore'>();

  const restore = async () => {
    if (await store().importLocalJson(text)) {
      setText('');
      setExpanded(false);
    } else {
      setError(t('errorState.defaultTitle', { ns: 'ui' }));
    }
  };
  const handleImportBackup = async () => {
    if (!text.trim()) return;
    setError(null);
    const outlook = await store().previewRestore(text);
    if (outlook === 'noBackup') setError(t('security.invalidBackupFormatError'));
    else if (outlook === 'sharedFamily') setError(storeText('care.restoreInSharedFamily'));
    else if (outlook === 'replacesRecords') setAsksToReplace(true);
    else await restore();
  };
  return (
    <SettingsCollapsibleRow
      isLast
      icon="restore"
      title={t('security.restoreBackupTitle')}
      valueLabel={expanded ? t('security.hideBtn') : 'JSON'}
      expanded={expanded}
      onToggle={() => setExpanded(!expanded)}
      testID="account-restore"
    >
      <TextInputField
        multiline
        numberOfLines={LINES_SHOWN}
        label={t('security.backupContentLabel')}
        placeholder={t('security.backupContentPlaceholder')}
        value={text}
        onChangeText={setText}
        autoCapitalize="none"
        autoCorrect={false}
        testID="account-backup-text"
      />
      <Button
        fullWidth
        label={t('security.restoreDataBtn')}
        loading={running !== null}
        onPress={() => inBackground(() => run('restore', handleImportBackup))}
        testID="account-restore-btn"
      />
      <ConfirmDialog
        danger
        visible={asksToReplace}
        title={t('security.replaceDataTitle')}
        message={t('security.replaceDataMessage')}
        confirmLabel={t('security.replaceDataConfirm')}
        onConfirm={() => {
          setAsksToReplace(false);
          inBackground(() => run('restore', restore));
        }}
        onCancel={() => setAsksToReplace(false)}
      />
    </SettingsCollapsibleRow>
  );
}
