import { StyleSheet, Text, View } from 'react-native';
import { computeSnoozeTarget, nowTimeHHmm, type SnoozeTarget, todayIso } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { useTheme } from '@/design/theme';
import type { Moment } from '@/domain/intakes/slotMoment';
import {
  isBefore,
  pressedSnoozeTarget,
  SNOOZE_MINUTES,
  type SnoozeMinutes,
} from '@/domain/intakes/snoozeOffer';
import { RaisedButton } from './RaisedButton';

const choiceLabels: Record<SnoozeMinutes, TextKey<'ui'>> = {
  15: 'liveBanner.snooze15m',
  30: 'liveBanner.snooze30m',
  60: 'liveBanner.snooze1h',
  120: 'liveBanner.snooze2h',
};

interface SnoozeChoicesProps {
  dueAt?: Moment | null;
  onChoose: (minutes: SnoozeMinutes, target: SnoozeTarget) => void;
}

export function SnoozeChoices({ dueAt, onChoose }: SnoozeChoicesProps) {
  const { radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const today = useTodayIso();
  const now = { dateIso: today, timeHHmm: useNowTimeHHmm() };
  // Put off from now, an intake still to come could end up earlier than it was.
  const from = dueAt && isBefore(now, dueAt) ? dueAt : now;
  const choose = (minutes: SnoozeMinutes, shown: SnoozeTarget) => {
    const pressedAt = { dateIso: todayIso(), timeHHmm: nowTimeHHmm() };
    onChoose(minutes, pressedSnoozeTarget(undefined, minutes, shown, pressedAt));
  };
  return (
    <View style={styles.choices}>
      {SNOOZE_MINUTES.map((minutes) => {
        const shown = computeSnoozeTarget(from.dateIso, from.timeHHmm, minutes);
        const target = t(shown.dateIso > today ? 'liveBanner.tomorrowAt' : 'liveBanner.atTime', {
          time: shown.timeHHmm,
        });
        return (
          <RaisedButton
            key={minutes}
            edge={3}
            pressedBy={{ down: 1.5 }}
            testID={`live-banner-snooze-${minutes}`}
            onPress={() => choose(minutes, shown)}
            style={[styles.choice, { borderRadius: radius.sm }]}
          >
            <Text style={[typography.titleSm, styles.label]}>{t(choiceLabels[minutes])}</Text>
            <Text style={[typography.labelMd, typography.tabular, styles.label]}>{target}</Text>
          </RaisedButton>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  choice: {
    flexBasis: '48%',
    flexGrow: 1,
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderWidth: 1,
    backgroundColor: '#FFF3D6',
    borderColor: '#FFFBF0',
    borderBottomColor: '#D49E48',
  },
  label: { color: '#5C3500', textAlign: 'center' },
});
