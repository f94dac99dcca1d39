import { StyleSheet, Text, View } from 'react-native';
import { ChoiceTile } from '@/components/forms/ChoiceTile';
import { UnitChips } from '@/components/forms/UnitChips';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, MedicationFormTile, useTheme } from '@/design';
import type { DosageUnit, MedicationForm } from '@/domain/records/enumerations';
import { ALL_MEDICATION_FORMS, formatDoseAmount, getFormLabel, getUnitLabel } from '@/domain/records/labels';
import { PRIMARY_FORMS } from '../wizardChoices';

interface FormAndUnitStepProps {
  form: MedicationForm;
  doseUnit: DosageUnit;
  doseAmount: number;
  allowedUnits: readonly DosageUnit[];
  showAllForms: boolean;
  onToggleShowAllForms: () => void;
  onSelectForm: (form: MedicationForm) => void;
  onSelectUnit: (unit: DosageUnit) => void;
}

export function FormAndUnitStep({
  form,
  doseUnit,
  doseAmount,
  allowedUnits,
  showAllForms,
  onToggleShowAllForms,
  onSelectForm,
  onSelectUnit,
}: FormAndUnitStepProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.md }}>
      <View role="radiogroup" style={styles.tiles}>
        {(showAllForms ? ALL_MEDICATION_FORMS : PRIMARY_FORMS).map((option) => (
          <ChoiceTile
            key={option}
            label={getFormLabel(option, locale)}
            selected={option === form}
            onSelect={() => onSelectForm(option)}
            style={styles.tile}
            testID={`wizard-form-${option.toLowerCase()}`}
          >
            <MedicationFormTile form={option} size={32} iconSize={18} />
            <Text style={[typography.labelLg, styles.label, { color: colors.onSurface }]}>
              {getFormLabel(option, locale)}
            </Text>
          </ChoiceTile>
        ))}
      </View>
      <Button
        variant="ghost"
        size="sm"
        label={t(showAllForms ? 'wizard.form.showPrimaryForms' : 'wizard.form.showAllForms')}
        onPress={() => onToggleShowAllForms()}
      />
      <UnitChips
        caption={t('wizard.form.doseUnitCaption', {
          form: getFormLabel(form, locale),
          amount: formatDoseAmount(doseAmount, locale),
          unit: getUnitLabel(doseUnit, locale),
        })}
        allowedUnits={allowedUnits}
        doseUnit={doseUnit}
        onSelectUnit={onSelectUnit}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 8 },
  // A name that finds no room beside its picture goes below it.
  tile: { width: '48.5%', minHeight: 52, flexWrap: 'wrap', alignContent: 'center', columnGap: 6, rowGap: 2 },
  label: { flexShrink: 1 },
});
