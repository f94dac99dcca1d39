import { StyleSheet, View } from 'react-native';
import { once } from '@/components/presses/pressOnce';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, TimePickerField, useTheme } from '@/design';
import { withAddedTime } from './quickEdit';

interface TimeRowsProps {
  times: readonly string[];
  /** The one time is the first of a chain: there are no others to add. */
  isStartOnly: boolean;
  onChange: (times: string[]) => void;
}

export function TimeRows({ times, isStartOnly, onChange }: TimeRowsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const labelOf = (index: number) => {
    if (isStartOnly) return t('courseDetail.edit.firstIntakeTime');
    return times.length === 1
      ? t('courseDetail.edit.intakeTime')
      : t('courseDetail.edit.intakeIndex', { index: index + 1 });
  };
  return (
    <View style={{ gap: spacing.sm }}>
      {times.map((time, index) => (
        <View key={index} style={[styles.row, { gap: spacing.xs }]}>
          <TimePickerField
            label={labelOf(index)}
            placeholder="08:30"
            testID={index === 0 ? 'course-edit-time-btn' : `course-edit-time-${index}`}
            value={time}
            onChange={(picked) => onChange(times.map((other, at) => (at === index ? picked : other)))}
            containerStyle={styles.field}
          />
          {times.length > 1 && !isStartOnly && (
            <IconButton
              icon="sys-delete"
              accessibilityLabel={t('courseDetail.edit.deleteTimeA11y')}
              // The next time moves up under the finger.
              onPress={once(() => onChange(times.filter((_, at) => at !== index)))}
            />
          )}
        </View>
      ))}
      {!isStartOnly && (
        <Button
          size="sm"
          variant="tonal"
          icon="sys-add"
          label={t('courseDetail.edit.addIntakeTime')}
          onPress={() => onChange(withAddedTime(times))}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  field: { flex: 1 },
});
