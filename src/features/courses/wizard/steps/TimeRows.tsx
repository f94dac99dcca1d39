import { StyleSheet, View } from 'react-native';
import { once } from '@/components/presses/pressOnce';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, TimePickerField, useTheme } from '@/design';

interface TimeRowsProps {
  times: readonly string[];
  labelOf: (index: number) => string;
  addLabel: string;
  /** The button adds the first of them that is not there yet. */
  offeredTimes: readonly string[];
  onChange: (times: string[]) => void;
}

/** The times of day of a course, one to a row. The last one cannot be removed. */
export function TimeRows({ times, labelOf, addLabel, offeredTimes, onChange }: TimeRowsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const nextTime = offeredTimes.find((time) => !times.includes(time));
  return (
    <View style={{ gap: spacing.md }}>
      {times.map((time, index) => (
        <View key={index} style={[styles.row, { gap: spacing.sm }]}>
          <TimePickerField
            label={labelOf(index)}
            value={time}
            onChange={(chosen) => onChange(times.map((other, at) => (at === index ? chosen : other)))}
            containerStyle={styles.field}
            testID={`wizard-time-${index}`}
          />
          {times.length > 1 && (
            <IconButton
              icon="sys-delete"
              accessibilityLabel={t('courseDetail.edit.deleteTimeA11y')}
              // The next time moves up under the finger.
              onPress={once(() => onChange(times.filter((_, at) => at !== index)))}
            />
          )}
        </View>
      ))}
      <Button
        variant="tonal"
        size="sm"
        icon="sys-add"
        label={addLabel}
        disabled={!nextTime}
        onPress={() => nextTime && onChange([...times, nextTime])}
        testID="wizard-add-time"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  field: { flex: 1, minWidth: 0 },
});
