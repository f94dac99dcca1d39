/*
 * Offers the transfer of the organizer's role to organizers and leaving the family to those signed
 * in. It only reports presses, and the caller does the work.
 */
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow } from '@/design';
import { useKalvioStore } from '@/store/useKalvioStore';

interface GroupActionsGroupProps {
  isViewerOrganizer: boolean;
  isLeaving: boolean;
  onTransfer: () => void;
  onLeave: () => void;
}

/** The ways out of the organizer's role and out of the family. */
export function GroupActionsGroup({
  isViewerOrganizer,
  isLeaving,
  onTransfer,
  onLeave,
}: GroupActionsGroupProps) {
  const { t } = useAppTranslation('family');
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  // With neither row to show, the group would be a bare title.
  if (!isViewerOrganizer && !isSignedIn) return null;
  // Leaving comes last where it is shown. An organizer who is not signed in has only the transfer
  // row, which then ends the group.
  return (
    <SettingsGroup title={t('settings.groups.groupActions')}>
      {isViewerOrganizer && (
        <SettingsRow
          icon="fam-access"
          title={t('transfer.buttonShort')}
          onPress={onTransfer}
          isLast={!isSignedIn}
          testID="family-transfer"
        />
      )}
      {isSignedIn && (
        <SettingsRow
          isLast
          icon="logout"
          iconTone="error"
          title={t('settings.leave.rowTitle')}
          rightValue={isLeaving ? t('settings.leave.leavingStatus') : undefined}
          rightValueTone="error"
          onPress={onLeave}
          testID="family-leave"
        />
      )}
    </SettingsGroup>
  );
}
