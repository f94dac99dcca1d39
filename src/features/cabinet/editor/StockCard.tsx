import { StyleSheet, Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { UnitChips } from '@/components/forms/UnitChips';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, useTheme } from '@/design';
import { formatPacksCount, summarizeMedicinePacks } from '@/domain/cabinet/packs';
import { getAllowedUnitsForForm } from '@/domain/intakes/doseRules';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { getFormLabel } from '@/domain/records/labels';
import { stockUnitLabel } from '../cabinetText';
import { EditorCard } from './EditorCard';
import { FormTiles } from './FormTiles';
import { chooseMedicationForm } from './formChanges';
import { packSizeRule } from './typedStock';
import type { MedicineEditing } from './useMedicineEditor';

const PACK_COUNTS = [1, 2, 3];

/** In which form the medicine comes, and how much of it is there. */
export function StockCard({ form, medicine, change }: MedicineEditing) {
  const { t, locale } = useAppTranslation('cabinet');
  const unit = stockUnitLabel(form, locale);
  const packSizeField = (
    <FigureField
      label={t('edit.formSection.perPackLabel', { unit })}
      value={form.packSizeText}
      rule={packSizeRule(medicine)}
      optional
      onChangeText={(packSizeText) => change({ packSizeText })}
      maxLength={8}
      testID="medicine-pack-size"
    />
  );
  return (
    <EditorCard
      title={t('edit.formSection.title')}
      beside={
        <Button
          variant="ghost"
          size="sm"
          label={t(form.showAllForms ? 'edit.formSection.collapseForms' : 'edit.formSection.allForms')}
          onPress={() => change({ showAllForms: !form.showAllForms })}
        />
      }
    >
      <FormTiles
        selected={form.form}
        showAll={form.showAllForms}
        onSelect={(chosen) => change(chooseMedicationForm(chosen, !medicine))}
      />
      {form.packAccountingMode === 'WHOLE_PACKS' ? (
        <>
          {packSizeField}
          {medicine ? (
            <PacksInStock
              medicine={medicine}
              onAdjust={() => change({ editorMode: 'replenish', wholePackRestockTab: 'adjust' })}
            />
          ) : (
            <ChoiceChips
              caption={t('edit.formSection.initialPacksPrompt')}
              options={PACK_COUNTS.map((count) => ({ value: count, label: formatPacksCount(count, locale) }))}
              isSelected={(count) => count === form.initialPackCount}
              onSelect={(initialPackCount) => change({ initialPackCount })}
            />
          )}
        </>
      ) : (
        <FieldPair>
          <FigureField
            label={t('edit.formSection.remainingLabel', { unit })}
            value={form.remainingText}
            rule={FIGURE_RULES.stock}
            optional
            onChangeText={(remainingText) => change({ remainingText, remainingTyped: true })}
            maxLength={8}
            testID="medicine-remaining"
          />
          {packSizeField}
        </FieldPair>
      )}
      <UnitChips
        caption={t('edit.formSection.unitLabel', { form: getFormLabel(form.form, locale) })}
        allowedUnits={getAllowedUnitsForForm(form.form)}
        doseUnit={form.defaultDoseUnit}
        onSelectUnit={(defaultDoseUnit) => change({ defaultDoseUnit })}
      />
    </EditorCard>
  );
}

function PacksInStock({ medicine, onAdjust }: { medicine: CabinetMedicine; onAdjust: () => void }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  return (
    <Card tone="low" style={{ gap: spacing.md, padding: spacing.md }}>
      <View style={styles.texts}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('edit.formSection.currentPackStock')}
        </Text>
        <Text style={[typography.titleSm, typography.tabular, { color: colors.onSurface }]}>
          {summarizeMedicinePacks(medicine, locale).compactSummaryRu}
        </Text>
      </View>
      <Button
        variant="tonal"
        size="sm"
        icon="sys-edit"
        label={t('edit.formSection.adjustActivePackBtn')}
        onPress={() => onAdjust()}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 2 },
});
