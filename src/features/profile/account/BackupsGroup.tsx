/*
 * Saves data to JSON files and restores it from a chosen file or from pasted text. Both ways of
 * restoring meet in `handleImportBackup`, which asks the store what the backup would do and then
 * reports a problem, restores at once or waits for a confirmation. Exports and restores each have
 * their own `useSingleFlight`. Restore problems go to the parent through `setError`, while the
 * server export uses that only for a failed request and tells the result of saving in a toast.
 */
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
import { files } from '@/platform/files';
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
  // Both export rows go through this one `run` under the same key, so they are guarded together
  // and not each by itself.
  const { run } = useSingleFlight<'export'>();

  // Without an access token it ends silently. A failed request puts the server's message in the
  // page's error, whereas data that arrived but could not be saved ends in a toast.
  const handleExportServerAccount = async () => {
    const accessToken = accessTokenOf(store());
    if (!accessToken) return;
    const answer = await kalvioApi.exportServerAccount(accessToken);
    if (!answer.ok) {
      setError(answer.message);
      return;
    }
    const text = JSON.stringify(answer.data, null, 2);
    const sharing = downloadOrShareTextFile('kalvio-server-export.json', text, JSON_TYPE);
    // A rejection is turned into false, so it gives the same failure toast as a plain false and
    // does not travel on to `run`.
    const isShared = await sharing.catch(() => false);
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

/** No family's backup comes near it. Such a file, a film for one, could not even be read. */
const LARGEST_BACKUP_BYTES = 100_000_000;

function RestoreRow({ setError }: Pick<AccountChanges, 'setError'>) {
  const { t } = useAppTranslation('profile');
  const [expanded, setExpanded] = useState(false);
  const [text, setText] = useState('');
  /** Waits for the user's word, since it replaces what he has. */
  const [replacement, setReplacement] = useState<string | null>(null);
  // `running` covers the preview as well as the import. Meanwhile the file button shows that it is
  // loading and the restore button is disabled.
  const { running, run } = useSingleFlight<'restore'>();
  const start = (task: () => Promise<void>) => inBackground(() => run('restore', task));

  // The field is emptied and the row folded only on success. After a failure the pasted text is
  // still there for another try.
  const restore = async (backup: string) => {
    if (await store().importLocalJson(backup)) {
      setText('');
      setExpanded(false);
    } else {
      setError(t('errorState.defaultTitle', { ns: 'ui' }));
    }
  };
  // An error from an earlier attempt is cleared before the preview. `replacesRecords` stops here:
  // the backup is put into `replacement`, and only the dialog's confirmation imports it. An
  // outcome not named here falls through to the last branch and is imported at once, so a new
  // outcome that needs a question must get its own branch above it.
  const handleImportBackup = async (backup: string) => {
    setError(null);
    const outlook = await store().previewRestore(backup);
    if (outlook === 'noBackup') setError(t('security.invalidBackupFormatError'));
    else if (outlook === 'sharedFamily') setError(storeText('care.restoreInSharedFamily'));
    else if (outlook === 'unheard') setError(store().syncError ?? storeText('main.syncErrorFallback'));
    else if (outlook === 'replacesRecords') setReplacement(backup);
    else await restore(backup);
  };
  // It never passes through the field below, in which a browser takes minutes to lay out some years.
  const chooseFile = async () => {
    // Picking happens before `start`, so the single flight is not held while the picker is open,
    // and backing out leaves nothing running.
    const file = await files.pick();
    if (!file) return;
    start(async () => {
      // Null stands for a file that could not be read and gives the general error. A file over the
      // limit is not read at all; it goes on as empty text for the preview to judge. Exactly
      // 100,000,000 bytes are still read, one byte more is not.
      const backup = file.size > LARGEST_BACKUP_BYTES ? '' : await file.text().catch(() => null);
      if (backup === null) setError(t('errorState.defaultTitle', { ns: 'ui' }));
      else await handleImportBackup(backup);
    });
  };
  // A press on the restore button with a blank field does nothing. The trimming serves only that
  // test, and the text is passed on as it was entered.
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
      <Button
        fullWidth
        label={t('security.chooseBackupBtn')}
        loading={running !== null}
        onPress={() => inBackground(chooseFile)}
        testID="account-choose-backup"
      />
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
        variant="tonal"
        label={t('security.restoreDataBtn')}
        disabled={running !== null}
        onPress={() => text.trim() && start(() => handleImportBackup(text))}
        testID="account-restore-btn"
      />
      <ConfirmDialog
        danger
        visible={replacement !== null}
        title={t('security.replaceDataTitle')}
        message={t('security.replaceDataMessage')}
        confirmLabel={t('security.replaceDataConfirm')}
        onConfirm={() => {
          // Closes the dialog before the import starts. `replacement` is a constant of this
          // render, so the next line still holds the backup after the state is set to null.
          setReplacement(null);
          // Goes straight to `restore`, because another pass through `handleImportBackup` would
          // preview the same backup and could ask the same question again.
          if (replacement !== null) start(() => restore(replacement));
        }}
        onCancel={() => setReplacement(null)}
      />
    </SettingsCollapsibleRow>
  );
}
