import { useAppTranslation } from '@/core/useAppTranslation';
import { ConfirmDialog } from '@/design';
import { findWhatStaysBehind } from '@/shell/auth/invite/staysBehind';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { FamilySettingsView } from './useFamilySettings';

interface LeaveDialogProps {
  view: FamilySettingsView;
  visible: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Asks before the user leaves the family, and names what he will no longer be reminded of. */
export function LeaveDialog({ view, ...dialog }: LeaveDialogProps) {
  const { t } = useAppTranslation('family');
  const staysBehind = useStaysBehind();
  const message = () => {
    // He has to stay until another one leads it.
    if (view.isViewerOrganizer && view.connectedMembers.length > 0) {
      return t('settings.dialogs.leaveOrganizerMessage');
    }
    const leaving = t('settings.dialogs.leaveMemberMessage');
    if (staysBehind.length === 0) return leaving;
    const values = { spaceName: view.spaceName, list: staysBehind.join('\n') };
    return `${leaving}\n\n${t('invite.staysBehindList', { ns: 'auth', ...values })}`;
  };
  return (
    <ConfirmDialog
      danger
      title={t('settings.dialogs.leaveTitle')}
      message={message()}
      confirmLabel={t('settings.dialogs.leaveConfirm')}
      {...dialog}
    />
  );
}

function useStaysBehind(): string[] {
  const snapshot = useKalvioStore((state) => state.snapshot);
  const session = useKalvioStore((state) => state.session);
  const me = useKalvioStore((state) => state.me);
  return findWhatStaysBehind({ snapshot, session, me });
}
