import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { formatShortDateLocalized, nowTimeHHmm, type SnoozeTarget, todayIso } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, useTheme } from '@/design';
import { noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import type { CoursesById } from '@/domain/intakes/dayProgress';
import { slotTime } from '@/domain/intakes/slotMoment';
import {
  pressedSnoozeTarget,
  SNOOZE_MINUTES,
  type SnoozeMinutes,
  snoozeDay,
  snoozeTarget,
} from '@/domain/intakes/snoozeOffer';
import type { IntakeSlot } from '@/domain/records/course';

const PICTURE_SIZE = 34;

const minutesLabels: Record<SnoozeMinutes, TextKey<'today'>> = {
  15: 'modals.snooze.preset15m',
  30: 'modals.snooze.preset30m',
  60: 'modals.snooze.preset1h',
  120: 'modals.snooze.preset2h',
};

export interface TodaySnoozeSheetProps {
  /** The sheet is open while there is one. */
  snoozeSlotId: string | null;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  medsById: CoursesById;
  today: string;
  nowTime: string;
  onReschedule: (slotId: string, timeHHmm: string, dateIso: string) => void;
  onOpenDetails: (slotId: string) => void;
  onClose: () => void;
}

/** Puts an intake off by a fixed time. */
export function TodaySnoozeSheet({ snoozeSlotId, onClose, ...choices }: TodaySnoozeSheetProps) {
  const { t } = useAppTranslation('today');
  return (
    <BottomSheet visible={snoozeSlotId !== null} title={t('modals.snooze.title')} onClose={onClose}>
      {snoozeSlotId !== null && <SnoozeChoices {...choices} slotId={snoozeSlotId} onClose={onClose} />}
    </BottomSheet>
  );
}

interface SnoozeChoicesProps extends Omit<TodaySnoozeSheetProps, 'snoozeSlotId'> {
  slotId: string;
}

function SnoozeChoices({
  slotId,
  intakeSlots,
  medsById,
  today,
  nowTime,
  onReschedule,
  onOpenDetails,
  onClose,
}: SnoozeChoicesProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const slot = intakeSlots.find(({ id }) => id === slotId);
  const course = slot && medsById.get(slot.medicationId);

  return (
    <>
      {course && (
        <View style={[styles.intake, { gap: spacing.md }]}>
          <DecorativeIcon name="status-snoozed" size={PICTURE_SIZE} appearance="3d" />
          <View style={styles.texts}>
            <Text style={[typography.titleMd, { color: colors.onSurface }]}>{course.name}</Text>
            <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
              {t('modals.snooze.currentlyScheduled', { time: slotTime(slot) ?? nowTime })}
            </Text>
          </View>
        </View>
      )}
      <View style={[styles.presets, { gap: spacing.sm }]}>
        {SNOOZE_MINUTES.map((minutes) => {
          const shown = snoozeTarget(slot, minutes, { dateIso: today, timeHHmm: nowTime });
          return (
            <PresetButton
              key={minutes}
              minutes={minutes}
              target={shown}
              today={today}
              onPress={() => {
                const now = { dateIso: todayIso(), timeHHmm: nowTimeHHmm() };
                const target = pressedSnoozeTarget(slot, minutes, shown, now);
                onClose();
                onReschedule(slotId, target.timeHHmm, target.dateIso);
              }}
            />
          );
        })}
      </View>
      <Button
        label={t('modals.snooze.chooseCustom')}
        variant="outline"
        size="sm"
        fullWidth
        onPress={() => {
          onClose();
          onOpenDetails(slotId);
        }}
      />
    </>
  );
}

interface PresetButtonProps {
  minutes: SnoozeMinutes;
  target: SnoozeTarget;
  today: string;
  onPress: () => void;
}

function PresetButton({ minutes, target, today, onPress }: PresetButtonProps) {
  const { colors, elevation, opacity, radius, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const { focused, focusHandlers } = useFocusRing();

  const describeTarget = () => {
    const time = target.timeHHmm;
    switch (snoozeDay(target, today)) {
      case 'sameDay':
        return t('modals.snooze.atTime', { time });
      case 'tomorrow':
        return t('modals.snooze.tomorrowAt', { time });
      case 'otherDay':
        return `${formatShortDateLocalized(target.dateIso, locale)}, ${time}`;
    }
  };
  const label = t(minutesLabels[minutes]);
  const when = describeTarget();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={`${label}, ${when}`}
      testID={`snooze-preset-${minutes}`}
      onPress={onPress}
      style={({ pressed }) => [
        styles.preset,
        elevation.sm,
        noBrowserRing,
        {
          borderRadius: radius.md,
          backgroundColor: colors.secondaryContainer,
          borderColor: colors.glass.rimBorder,
          opacity: pressed ? opacity.pressed : 1,
        },
        focused && ringBorder(colors),
      ]}
    >
      <Text style={[typography.titleMd, styles.centred, { color: colors.onSecondaryContainer }]}>
        {label}
      </Text>
      <Text
        style={[
          typography.bodySm,
          typography.tabular,
          styles.centred,
          { color: colors.onSecondaryContainer },
        ]}
      >
        {when}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  intake: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  presets: { flexDirection: 'row', flexWrap: 'wrap' },
  // Two in a row: together with the gap, three would need more than there is.
  preset: {
    flexGrow: 1,
    flexBasis: '40%',
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 8,
    borderWidth: 1,
  },
  centred: { textAlign: 'center' },
});
