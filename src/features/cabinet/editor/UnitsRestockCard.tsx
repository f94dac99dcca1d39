import { FigureField } from '@/components/forms/FigureField';
import { Note } from '@/components/layout/Note';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, useTheme } from '@/design';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { ChoicePair } from './ChoicePair';
import { RestockHeading } from './RestockHeading';
import { RestockLabels } from './RestockLabels';
import { packSizeRule, readPackSize } from './typedStock';
import type { MedicineEditing } from './useMedicineEditor';

/** Adds one pack to what is there, or puts it in its place. */
export function UnitsRestockCard(editing: MedicineEditing & { medicine: CabinetMedicine }) {
  const { form, medicine, change, running, handleSave } = editing;
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const remaining = getEffectiveCabinetRemaining(medicine);
  const packSize = readPackSize(form.packSizeText);
  const amount = (units: number) => formatAmount(units, locale);
  return (
    <Card style={{ gap: spacing.lg }}>
      <RestockHeading
        title={t('edit.replenish.unitsTitle', { name: medicine.name })}
        strengthText={medicine.strengthText}
        current={t('edit.replenish.currentRemaining', {
          remaining: amount(remaining),
          unit: stockUnitLabel(form, locale),
        })}
      />
      <ChoicePair
        label={t('common.replenish')}
        choices={[
          {
            value: 'add',
            label: t('edit.replenish.modeAdd', {
              add: amount(packSize),
              total: amount(remaining + packSize),
            }),
          },
          { value: 'replace', label: t('edit.replenish.modeReplace', { packSize: amount(packSize) }) },
        ]}
        selected={form.unitsRestockMode}
        onSelect={(unitsRestockMode) => change({ unitsRestockMode })}
      />
      <FigureField
        label={t('edit.replenish.newPackSizeLabel')}
        value={form.packSizeText}
        rule={packSizeRule(medicine)}
        optional
        onChangeText={(packSizeText) => change({ packSizeText })}
        maxLength={8}
        testID="restock-pack-size"
      />
      <RestockLabels
        {...editing}
        expiryLabel={t('edit.replenish.newExpiryLabel')}
        batchLabel={t('edit.replenish.newBatchLabel')}
      />
      <Note icon="sys-calendar" text={t('edit.replenish.fefoInfo')} />
      <Button
        fullWidth
        label={t('edit.replenish.confirmButton')}
        loading={running !== null}
        onPress={handleSave}
        testID="restock-save"
      />
    </Card>
  );
}
