import { View } from 'react-native';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Chip, DatePickerField, TextInputField, useTheme } from '@/design';
import type { StockEdit, StockTexts } from './stockEdit';

interface BatchDetailsProps {
  edit: StockEdit;
  /** A medicine without batches has only a pack size. */
  isOfBatch: boolean;
  unit: string;
  onChange: (changes: Partial<StockEdit>) => void;
}

export function BatchDetails({ edit, isOfBatch, unit, onChange }: BatchDetailsProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const today = useTodayIso();
  const { texts } = edit;
  const change = (changed: Partial<StockTexts>) => onChange({ texts: { ...texts, ...changed }, error: null });
  return (
    <View style={{ gap: spacing.md }}>
      <TextInputField
        label={t('stockAdjust.fullPackSizeLabel', { unit })}
        value={texts.packSize}
        onChangeText={(packSize) => change({ packSize })}
        inputMode="decimal"
        testID="stock-pack-size"
      />
      {isOfBatch && (
        <>
          <DatePickerField
            optional
            label={t('edit.meta.expiryLabel')}
            placeholder={t('detail.storage.notSpecified')}
            value={texts.expiry}
            onChange={(expiry) => change({ expiry })}
            testID="stock-expiry"
          />
          <DatePickerField
            optional
            label={t('edit.meta.openedLabel')}
            placeholder={t('stockAdjust.notOpenedPack')}
            value={texts.opened}
            onChange={(opened) => change({ opened })}
            testID="stock-opened"
          />
          {texts.opened === '' && (
            <View style={{ alignItems: 'flex-start' }}>
              <Chip
                icon="status-scheduled"
                label={t('stockAdjust.markOpenedToday', { date: formatShortDateLocalized(today, locale) })}
                onPress={() => change({ opened: today })}
              />
            </View>
          )}
          <TextInputField
            label={t('stockAdjust.batchNumberOptional')}
            placeholder={t('stockAdjust.batchNumberPlaceholder')}
            value={texts.batchNumber}
            onChangeText={(batchNumber) => change({ batchNumber })}
            autoCapitalize="characters"
            autoCorrect={false}
            testID="stock-batch-number"
          />
        </>
      )}
    </View>
  );
}
