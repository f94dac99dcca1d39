import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import type { CabinetBatch } from '@/domain/records/cabinet';
import { formatAmount } from '../cabinetText';
import type { StockEditing } from './useStockEdit';

interface RemoveBatchProps extends StockEditing {
  batch: CabinetBatch;
  unit: string;
}

/** Takes a batch or pack out of the stock, after a second press. */
export function RemoveBatch({
  batch,
  unit,
  isWholePacks,
  edit,
  change,
  handleRemove,
  running,
}: RemoveBatchProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  if (!edit.confirmingDelete) {
    return (
      <Button
        fullWidth
        variant="ghost"
        icon="sys-delete"
        label={t(isWholePacks ? 'stockAdjust.deletePackButton' : 'stockAdjust.deleteBatchButton')}
        onPress={() => change({ confirmingDelete: true })}
      />
    );
  }
  return (
    <View
      style={{
        gap: spacing.md,
        padding: spacing.md,
        borderRadius: radius.md,
        backgroundColor: colors.errorContainer,
      }}
    >
      <Text role="alert" style={[typography.bodyMd, { color: colors.onErrorContainer }]}>
        {t(isWholePacks ? 'stockAdjust.deletePackConfirm' : 'stockAdjust.deleteBatchConfirm', {
          remaining: formatAmount(batch.remainingUnits, locale),
          packSize: formatAmount(batch.packSize, locale),
          unit,
        })}
      </Text>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          size="sm"
          variant="tonal"
          label={t('common.cancel')}
          onPress={() => change({ confirmingDelete: false })}
        />
        <Button
          size="sm"
          variant="danger"
          label={t('stockAdjust.confirmDelete')}
          disabled={running !== null}
          onPress={handleRemove}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end' },
});
