import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { FieldPair } from '@/components/forms/FieldPair';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, DatePickerField, TextInputField, useTheme } from '@/design';
import { STORAGE_CONDITIONS, type StorageCondition } from '@/domain/records/enumerations';
import { getStorageLabel } from '@/domain/records/labels';
import { EditorCard } from './EditorCard';
import type { MedicineEditing } from './useMedicineEditor';

const STORAGE_ICONS: Record<StorageCondition, string> = {
  ROOM: 'inventory_2',
  FRIDGE_2_8: 'sys-fridge',
  DARK_DRY: 'sys-storage-dark-dry',
};

/** A narrower field cuts the year off, in languages that spell the month. */
const LEAST_DATE_WIDTH = 176;

/** What is printed on the package, and where it is kept. */
export function LabellingCard({ form, change, formErrorMessage }: MedicineEditing) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const dateWidth = { flexGrow: 1, flexBasis: LEAST_DATE_WIDTH * useWindowDimensions().fontScale };
  return (
    <EditorCard title={t('edit.meta.title')}>
      <View style={[styles.dates, { columnGap: spacing.md, rowGap: spacing.lg }]}>
        <DatePickerField
          optional
          label={t('edit.meta.expiryLabel')}
          placeholder={t('edit.meta.selectDatePlaceholder')}
          error={formErrorMessage === 'edit.errors.invalidExpiry' ? t(formErrorMessage) : null}
          value={form.expiryDateIso}
          onChange={(expiryDateIso) => change({ expiryDateIso })}
          containerStyle={dateWidth}
          testID="medicine-expiry"
        />
        <DatePickerField
          optional
          label={t('edit.meta.openedLabel')}
          placeholder={t('detail.storage.notOpened')}
          error={formErrorMessage === 'edit.errors.invalidOpened' ? t(formErrorMessage) : null}
          value={form.openedDateIso}
          onChange={(openedDateIso) => change({ openedDateIso })}
          containerStyle={dateWidth}
          testID="medicine-opened"
        />
      </View>
      <FieldPair>
        <TextInputField
          label={t('edit.meta.gtinLabel')}
          placeholder="04602565019284"
          value={form.gtin}
          onChangeText={(gtin) => change({ gtin })}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          testID="medicine-gtin"
        />
        <TextInputField
          label={t('edit.meta.batchLabel')}
          placeholder="T94102B"
          value={form.batchNumber}
          onChangeText={(batchNumber) => change({ batchNumber })}
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          testID="medicine-batch"
        />
      </FieldPair>
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('edit.meta.storageLabel')}</FieldCaption>
        <View style={[styles.chips, { gap: spacing.sm }]}>
          {STORAGE_CONDITIONS.map((condition) => (
            <Chip
              key={condition}
              icon={STORAGE_ICONS[condition]}
              label={getStorageLabel(condition, locale)}
              selected={condition === form.storageCondition}
              onPress={() => change({ storageCondition: condition })}
            />
          ))}
        </View>
      </View>
      <TextInputField
        label={t('edit.meta.noteLabel')}
        placeholder={t('edit.meta.notePlaceholder')}
        value={form.note}
        onChangeText={(note) => change({ note })}
        multiline
        numberOfLines={2}
        testID="medicine-note"
      />
    </EditorCard>
  );
}

const styles = StyleSheet.create({
  dates: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end' },
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
