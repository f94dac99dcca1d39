/*
 * Asks before signing out, and tries to send unsent changes in between. A confirmation runs
 * `sendAndLeave`, which either signs out or opens the second dialog about what would be lost.
 * `signOut` is also used on its own after an account was deleted, when there is nothing left to
 * send.
 */
import { router } from 'expo-router';
import { useRef, useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { holdsRecords } from '@/domain/records/emptySnapshot';
import { inBackground, settled } from '@/store/inBackground';
import { sendUnsentChanges } from '@/store/sync/sendUnsentChanges';
import { useKalvioStore } from '@/store/useKalvioStore';
import { ClearingDialog } from './ClearingDialog';

const store = useKalvioStore.getState;

interface SignOutDialogProps {
  visible: boolean;
  title: string;
  message: string;
  confirmLabel: string;
  onClose: () => void;
}

/**
 * Asks before the user is signed out, which deletes the family from this device. What the server does not have yet
 * goes there first; when it cannot, the user is asked once more.
 */
export function SignOutDialog({ visible, title, message, confirmLabel, onClose }: SignOutDialogProps) {
  const { t } = useAppTranslation('profile');
  const [asksToLose, setAsksToLose] = useState(false);
  const { running, run } = useSingleFlight<'send' | 'leave'>();
  // A ref, because `sendAndLeave` must see a cancellation that comes during its wait; a state
  // value would stay as it was when the function began.
  const isWanted = useRef(false);
  // Records in local-only mode exist nowhere else, so the question then speaks of clearing the
  // device instead of using the caller's texts.
  const isOnlyHere = useKalvioStore(
    ({ authMode, snapshot }) => authMode === 'local-only' && holdsRecords(snapshot),
  );
  const question = isOnlyHere
    ? {
        title: t('security.clearDeviceTitle'),
        message: t('security.clearDeviceMessage'),
        confirmLabel: t('security.clearDeviceConfirm'),
      }
    : { title, message, confirmLabel };

  const sendAndLeave = async () => {
    isWanted.current = true;
    const isAllSent = await sendUnsentChanges(store);
    // Cancelled while it took its time.
    if (!isWanted.current) return;
    // The first dialog closes before the second opens, so the two do not overlap.
    onClose();
    if (isAllSent) await signOut();
    else setAsksToLose(true);
  };
  // Does not stop the sending itself; it only keeps the sign-out from following it.
  const cancel = () => {
    isWanted.current = false;
    onClose();
  };
  return (
    <>
      <ClearingDialog
        {...question}
        losesFamily={isOnlyHere}
        visible={visible}
        confirmLabel={running === 'send' ? t('main.syncSyncing') : question.confirmLabel}
        onConfirm={() => inBackground(() => run('send', sendAndLeave))}
        onCancel={cancel}
      />
      <ClearingDialog
        losesFamily
        visible={asksToLose}
        title={t('security.unsentTitle')}
        message={t('security.unsentMessage')}
        confirmLabel={t('security.unsentConfirm')}
        onConfirm={() => {
          setAsksToLose(false);
          inBackground(() => run('leave', signOut));
        }}
        onCancel={() => setAsksToLose(false)}
      />
    </>
  );
}

/** Signs out and leads to where somebody else can sign in. */
export async function signOut(): Promise<void> {
  // Navigation waits for the logout. The route is replaced, so that going back does not lead to
  // the account screen.
  await settled(() => store().logout());
  router.replace('/(auth)/welcome');
}
