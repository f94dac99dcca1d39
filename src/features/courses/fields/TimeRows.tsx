import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, TimePickerField, useTheme } from '@/design';

interface TimeRowsProps<Row> {
  rows: readonly Row[];
  labelOf: (index: number) => string;
  addLabel: string;
  /** What the button adds; without one it is disabled. */
  nextRow: Row | undefined;
  testIDOf: (index: number) => string;
  addTestID?: string;
  onChange: (rows: Row[]) => void;
}

/** The times of day of a course, one to a row. What else a row holds goes with it. The last one cannot be removed. */
export function TimeRows<Row extends { time: string }>({
  rows,
  labelOf,
  addLabel,
  nextRow,
  testIDOf,
  addTestID,
  onChange,
}: TimeRowsProps<Row>) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.md }}>
      {rows.map((row, index) => (
        <View key={index} style={[styles.row, { gap: spacing.sm }]}>
          <TimePickerField
            label={labelOf(index)}
            value={row.time}
            onChange={(time) => onChange(rows.map((other, at) => (at === index ? { ...row, time } : other)))}
            containerStyle={styles.field}
            testID={testIDOf(index)}
          />
          {rows.length > 1 && (
            <IconButton
              icon="sys-delete"
              accessibilityLabel={t('courseDetail.edit.deleteTimeA11y')}
              onPress={() => onChange(rows.filter((_, at) => at !== index))}
            />
          )}
        </View>
      ))}
      <Button
        variant="tonal"
        size="sm"
        icon="sys-add"
        label={addLabel}
        disabled={!nextRow}
        onPress={() => nextRow && onChange([...rows, nextRow])}
        testID={addTestID}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  field: { flex: 1, minWidth: 0 },
});
