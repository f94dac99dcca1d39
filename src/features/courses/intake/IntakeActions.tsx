import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IntakeActionButton, useTheme } from '@/design';
import { firstWord } from '@/domain/members/firstWord';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';

interface OpenIntakeActionsProps {
  medicationName: string;
  member: FamilyMember | undefined;
  viewer: FamilyMember | undefined;
  busy: boolean;
  adjusting: boolean;
  onTake: () => void;
  onSnooze: () => void;
  onSkip: () => void;
  onAdjust: () => void;
  onOtherTime: () => void;
}

export function OpenIntakeActions({
  medicationName,
  member,
  viewer,
  busy,
  adjusting,
  onTake,
  onSnooze,
  onSkip,
  onAdjust,
  onOtherTime,
}: OpenIntakeActionsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const othersName = member && viewer && member.id !== viewer.id ? firstWord(member.name) : null;
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={[styles.row, { gap: spacing.sm }]}>
        <IntakeActionButton
          kind="take"
          about={medicationName}
          style={styles.grown}
          testID="intake-mark-taken-btn"
          label={othersName ? t('actions.forMember', { name: othersName }) : t('actions.taken')}
          accessibilityLabel={
            othersName ? t('actions.markForMemberA11y', { name: othersName }) : t('actions.taken')
          }
          disabled={busy}
          onPress={onTake}
        />
        <IntakeActionButton
          kind="snooze"
          about={medicationName}
          style={styles.grown}
          label={t('intakeDetail.snooze30Short')}
          accessibilityLabel={t('intakeDetail.snooze30A11y')}
          disabled={busy}
          onPress={onSnooze}
        />
        <IntakeActionButton kind="skip" about={medicationName} disabled={busy} onPress={onSkip} />
      </View>
      <View style={[styles.row, { gap: spacing.sm }]}>
        <Button
          size="sm"
          variant="ghost"
          label={t(adjusting ? 'intakeDetail.hideAdjust' : 'intakeDetail.showAdjust')}
          onPress={onAdjust}
          style={styles.grown}
        />
        <Button
          size="sm"
          variant="ghost"
          label={t('intakeDetail.otherTime')}
          onPress={onOtherTime}
          style={styles.grown}
        />
      </View>
    </View>
  );
}

interface UndoIntakeProps {
  slot: IntakeSlot;
  busy: boolean;
  onUndo: () => void;
}

export function UndoIntake({ slot, busy, onUndo }: UndoIntakeProps) {
  const { t } = useAppTranslation('today');
  return (
    <Button
      fullWidth
      variant="outline"
      icon="sys-cancel"
      testID="intake-undo-btn"
      label={t(slot.status === 'MISSED' ? 'intakeDetail.undoSkip' : 'intakeDetail.undoTakenAndRestore')}
      loading={busy}
      onPress={onUndo}
    />
  );
}

const styles = StyleSheet.create({
  // Labels that do not fit beside each other stand one below the other: names and languages differ in length.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  grown: { flexGrow: 1 },
});
