import { Text } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { StepperLine } from '@/components/forms/StepperLine';
import { Note } from '@/components/layout/Note';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, SegmentedTabs, TextInputField, useTheme } from '@/design';
import type { PackSummary } from '@/domain/cabinet/packSummary';
import { formatPacksCount, summarizeMedicinePacks } from '@/domain/cabinet/packs';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { MOST_RESTOCKED_PACKS } from './editorForm';
import { RestockHeading } from './RestockHeading';
import { RestockLabels } from './RestockLabels';
import { readPackSize } from './typedStock';
import type { MedicineEditing } from './useMedicineEditor';

const PACK_COUNTS = [1, 2, 3];

type RestockProps = MedicineEditing & { medicine: CabinetMedicine };

/** Adds sealed packs, or puts the count of the open one right. */
export function WholePacksRestockCard(editing: RestockProps) {
  const { form, medicine, change } = editing;
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const summary = summarizeMedicinePacks(medicine, locale);
  return (
    <Card style={{ gap: spacing.lg }}>
      <RestockHeading
        title={t('edit.replenish.wholeTitle', { name: medicine.name })}
        strengthText={medicine.strengthText}
        current={t('edit.replenish.currentSummary', { summary: summary.compactSummaryRu })}
      />
      <SegmentedTabs
        items={[
          { key: 'packs', label: t('edit.replenish.tabWholePacks') },
          { key: 'adjust', label: t('edit.replenish.tabAdjustActive') },
        ]}
        activeKey={form.wholePackRestockTab}
        onSelect={(wholePackRestockTab) => change({ wholePackRestockTab })}
      />
      {form.wholePackRestockTab === 'packs' ? (
        <NewPacks {...editing} summary={summary} />
      ) : (
        <PackInUse {...editing} summary={summary} />
      )}
    </Card>
  );
}

type TabProps = RestockProps & { summary: PackSummary };

function NewPacks({ summary, ...editing }: TabProps) {
  const { form, change, running, handleSave } = editing;
  const { t, locale } = useAppTranslation('cabinet');
  const unit = stockUnitLabel(form, locale);
  const packSize = readPackSize(form.packSizeText);
  const count = form.restockPackCount;
  const step = (by: number) =>
    change({ restockPackCount: Math.min(MOST_RESTOCKED_PACKS, Math.max(1, count + by)) });
  return (
    <>
      <ChoiceChips
        caption={t('edit.replenish.howManyPacks')}
        options={PACK_COUNTS.map((packs) => ({
          value: packs,
          label: t('edit.replenish.packChip', {
            packs: formatPacksCount(packs, locale),
            units: formatAmount(packs * packSize, locale),
            unit,
          }),
        }))}
        isSelected={(packs) => packs === count}
        onSelect={(restockPackCount) => change({ restockPackCount })}
      />
      <StepperLine
        text={t('edit.replenish.addingLine', {
          packs: formatPacksCount(count, locale),
          packSize: formatAmount(packSize, locale),
          unit,
        })}
        onDecrease={() => step(-1)}
        onIncrease={() => step(1)}
      />
      <RestockLabels
        {...editing}
        expiryLabel={t('edit.replenish.newPacksExpiryLabel')}
        batchLabel={t('edit.replenish.newPacksBatchLabel')}
      />
      <Note icon="inventory_2" text={t('edit.replenish.wholeInfo', { count: summary.sealedCount + count })} />
      <Button
        fullWidth
        label={t('edit.replenish.addPacksButton', { packs: formatPacksCount(count, locale) })}
        loading={running !== null}
        onPress={handleSave}
        testID="restock-save"
      />
    </>
  );
}

function PackInUse({ form, summary, change, running, handleSave }: TabProps) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  return (
    <>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('edit.replenish.adjustActiveInfo', { count: summary.sealedCount })}
      </Text>
      <TextInputField
        label={t('edit.replenish.adjustActiveLabel', { packSize: formatAmount(summary.packSize, locale) })}
        value={form.activePackRemainingText}
        onChangeText={(activePackRemainingText) =>
          change({ activePackRemainingText, activePackRemainingTyped: true })
        }
        inputMode="decimal"
        maxLength={8}
        testID="restock-active-remaining"
      />
      <Button
        fullWidth
        label={t('edit.replenish.adjustActiveSave')}
        loading={running !== null}
        onPress={handleSave}
        testID="restock-save"
      />
    </>
  );
}
