import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { ModalLayer } from '../layout/ModalLayer';
import { FeedbackButton } from './FeedbackButton';
import { FeedbackPanel } from './FeedbackPanel';
import { reachableEmail } from './feedbackContact';
import { type SendFeedback, useFeedbackForm } from './useFeedbackForm';

export interface FeedbackFabOverlayProps {
  /** The route's name, which goes with the message. */
  currentScreen?: string;
  /**
   * Whether the floating button is there: while somebody uses the app, signed in or locally, and neither the banner of
   * a due intake nor the prompt of an update is up. The dialog does not depend on it.
   */
  buttonVisible: boolean;
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /**
   * Who writes: the id of the user, any one text while the app is used locally, null while nobody uses it. What one
   * person typed is gone when another comes.
   */
  writerId: string | null;
  /** As the account has it; a placeholder address counts as none. */
  accountEmail?: string | null;
  onSend: SendFeedback;
  onToast: (message: string) => void;
}

/** Lets people write to the developer from any screen: a floating button, and a dialog with a form. */
export function FeedbackFabOverlay(props: FeedbackFabOverlayProps) {
  const [writer, setWriter] = useState({ id: props.writerId, form: 0 });
  if (writer.id !== props.writerId) {
    // Who signs in keeps what was typed before.
    setWriter({ id: props.writerId, form: writer.id === null ? writer.form : writer.form + 1 });
  }
  return <FeedbackOfWriter key={writer.form} {...props} />;
}

function FeedbackOfWriter({
  currentScreen = '/',
  buttonVisible,
  open,
  onOpenChange,
  accountEmail,
  onSend,
  onToast,
}: FeedbackFabOverlayProps) {
  const { t } = useAppTranslation('ui');
  const email = reachableEmail(accountEmail);
  const form = useFeedbackForm({ open, email, screen: currentScreen, send: onSend });
  const handleClose = () => {
    onOpenChange(false);
    form.resetSoon();
  };
  return (
    <>
      {buttonVisible && <FeedbackButton onPress={() => onOpenChange(true)} />}
      <ModalLayer visible={open} label={t('feedback.title')} onRequestClose={handleClose} coversStatusBar>
        <FeedbackPanel form={form} email={email} onClose={handleClose} onToast={onToast} />
      </ModalLayer>
    </>
  );
}
