/*
 * Shows the sign-out row and, for an authenticated account, the deletion row, with a confirming
 * dialog in front of each. One `question` state picks the open dialog, so the two cannot be
 * visible together. A confirmed deletion goes to the server first, and the local sign-out follows
 * only when the server agrees. A refusal leaves the user signed in and is told through the shared
 * error, a toast and the transfer flag.
 */
import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import { SettingsGroup, SettingsRow } from '@/design';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { ClearingDialog } from './ClearingDialog';
import { SignOutDialog, signOut } from './SignOutDialog';
import type { AccountChanges } from './useAccountChanges';

/**
 * Read at the moment of the call, so that a handler gets the current token and not the one of the
 * last render.
 */
const store = useKalvioStore.getState;

interface DataManagementGroupProps {
  changes: AccountChanges;
  /** Whether the account could not be deleted because its user still organizes a family with others. */
  onTransferNeeded: (isNeeded: boolean) => void;
}

/** The ways to leave nothing behind: on this device, or at all. */
export function DataManagementGroup({ changes: { setError }, onTransferNeeded }: DataManagementGroupProps) {
  const { t } = useAppTranslation('profile');
  // Without an account there is nothing to delete on the server, so the sign-out row then becomes
  // the last one.
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const [question, setQuestion] = useState<'signOut' | 'delete' | null>(null);
  const { running, run } = useSingleFlight<'delete'>();
  const closeQuestion = () => setQuestion(null);

  const deleteAccount = async () => {
    const accessToken = accessTokenOf(store());
    if (!accessToken) return;
    // Clears what an earlier refusal left behind before the new answer is known.
    onTransferNeeded(false);
    setError(null);
    const answer = await kalvioApi.deleteServerAccount(accessToken);
    if (answer.ok) {
      await signOut();
      return;
    }
    setError(answer.message);
    store().showToast(answer.message);
    // The code is looked at only when the server itself answered; every other failure sets the
    // flag to false.
    onTransferNeeded(answer.kind === 'server' && answer.code === 'ORGANIZER_TRANSFER_REQUIRED');
  };
  const confirmDeletion = () => {
    // The dialog can be opened again while a deletion runs. A second confirmation then does
    // nothing, and the dialog stays open with its "deleting" label.
    if (running) return;
    closeQuestion();
    inBackground(() => run('delete', deleteAccount));
  };
  return (
    <SettingsGroup title={t('security.dataManagementGroup')}>
      <SettingsRow
        icon="logout"
        iconTone="warning"
        title={t('security.logoutAndClearTitle')}
        onPress={() => setQuestion('signOut')}
        isLast={!isSignedIn}
        testID="account-sign-out"
      />
      {isSignedIn && (
        <SettingsRow
          isLast
          icon="sys-delete"
          iconTone="error"
          title={t('security.deleteAccountForeverTitle')}
          onPress={() => setQuestion('delete')}
          testID="account-delete"
        />
      )}
      <SignOutDialog
        visible={question === 'signOut'}
        title={t('security.logoutTitle')}
        message={t('security.logoutMessage')}
        confirmLabel={t('security.logoutConfirm')}
        onClose={closeQuestion}
      />
      <ClearingDialog
        losesFamily
        visible={question === 'delete'}
        title={t('security.deleteAccountTitle')}
        message={t('security.deleteAccountMessage')}
        confirmLabel={t(running ? 'security.deletingBtn' : 'security.deleteAccountConfirm')}
        onConfirm={confirmDeletion}
        onCancel={closeQuestion}
      />
    </SettingsGroup>
  );
}
