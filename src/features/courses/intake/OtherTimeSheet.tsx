import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, TimePickerField } from '@/design';

interface OtherTimeSheetProps {
  visible: boolean;
  time: string;
  busy: boolean;
  onChange: (time: string) => void;
  onConfirm: () => void;
  onClose: () => void;
}

/** Moves the intake to another time of its day, or of the night after it. */
export function OtherTimeSheet({ visible, time, busy, onChange, onConfirm, onClose }: OtherTimeSheetProps) {
  const { t } = useAppTranslation('today');
  return (
    <BottomSheet visible={visible} title={t('intakeDetail.rescheduleSheet.title')} onClose={onClose}>
      <TimePickerField
        label={t('intakeDetail.rescheduleSheet.newTimeLabel')}
        placeholder="10:30"
        testID="intake-reschedule-time-btn"
        value={time}
        onChange={onChange}
      />
      <Button
        fullWidth
        icon="status-snoozed"
        label={t('intakeDetail.rescheduleSheet.save')}
        loading={busy}
        onPress={onConfirm}
      />
    </BottomSheet>
  );
}
