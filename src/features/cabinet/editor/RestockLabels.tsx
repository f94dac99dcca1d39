import { useAppTranslation } from '@/core/useAppTranslation';
import { DatePickerField, TextInputField } from '@/design';
import type { MedicineEditing } from './useMedicineEditor';

type RestockLabelsProps = Pick<MedicineEditing, 'form' | 'change' | 'formErrorMessage'> & {
  expiryLabel: string;
  batchLabel: string;
};

/** What is printed on the packs that were bought. */
export function RestockLabels({
  form,
  change,
  formErrorMessage,
  expiryLabel,
  batchLabel,
}: RestockLabelsProps) {
  const { t } = useAppTranslation('cabinet');
  return (
    <>
      <DatePickerField
        optional
        label={expiryLabel}
        placeholder={t('edit.meta.selectDatePlaceholder')}
        error={formErrorMessage === 'edit.errors.invalidExpiry' ? t(formErrorMessage) : null}
        value={form.restockExpiryIso}
        onChange={(restockExpiryIso) => change({ restockExpiryIso })}
        testID="restock-expiry"
      />
      <TextInputField
        label={batchLabel}
        placeholder="L-48210B"
        value={form.restockBatchNumber}
        onChangeText={(restockBatchNumber) => change({ restockBatchNumber })}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        testID="restock-batch"
      />
    </>
  );
}
