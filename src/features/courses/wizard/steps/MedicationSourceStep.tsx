import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { Note } from '@/components/layout/Note';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, Chip, TextInputField, useTheme } from '@/design';
import { unmistakableName } from '@/domain/cabinet/courseNames';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { ClinicalAlert } from '@/domain/safety/alerts';

interface MedicationSourceStepProps {
  fromScan: boolean;
  linkedCabinet: CabinetMedicine | undefined;
  cabinetMedicineId: string | null;
  activeCabinetItems: readonly CabinetMedicine[];
  /** What may be the same medicine as the one typed. */
  matchingCabinetSuggestions: readonly CabinetMedicine[];
  name: string;
  effectiveCoursePrivate: boolean;
  safetyAlerts: ClinicalAlert[];
  onChangeName: (name: string) => void;
  onApplyCabinet: (medicine: CabinetMedicine) => void;
  onOpenScanner: () => void;
  onSelectNewMedicine: () => void;
}

/** Which medicine: one of the cabinet, a scanned one or a new one. */
export function MedicationSourceStep({
  fromScan,
  linkedCabinet,
  cabinetMedicineId,
  activeCabinetItems,
  matchingCabinetSuggestions,
  name,
  effectiveCoursePrivate,
  safetyAlerts,
  onChangeName,
  onApplyCabinet,
  onOpenScanner,
  onSelectNewMedicine,
}: MedicationSourceStepProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const isLinked = cabinetMedicineId !== null;
  const [firstItem] = activeCabinetItems;
  const nameOf = (medicine: CabinetMedicine) => unmistakableName(medicine, activeCabinetItems);
  const remainingOf = (medicine: CabinetMedicine) =>
    formatNumberLocalized(getEffectiveCabinetRemaining(medicine), 1, locale);
  return (
    <View style={{ gap: spacing.md }}>
      {fromScan && !linkedCabinet && (
        <Note tone="success" icon="status-taken" text={t('wizard.med.fromScanBanner')} />
      )}
      <View style={[styles.chips, { gap: spacing.sm }]}>
        {firstItem && (
          <Chip
            label={t('wizard.med.fromCabinetChip', { count: activeCabinetItems.length })}
            selected={isLinked}
            onPress={() => !isLinked && onApplyCabinet(firstItem)}
          />
        )}
        <Chip icon="sys-scan-code" label={t('wizard.med.scannerChip')} onPress={() => onOpenScanner()} />
        <Chip
          label={t('wizard.med.newMedicineChip')}
          selected={!isLinked}
          onPress={() => onSelectNewMedicine()}
        />
      </View>
      {firstItem && (
        <ChoiceChips
          inOneRow
          caption={t('wizard.med.quickSelectHint')}
          options={activeCabinetItems.map((item) => ({
            value: item,
            label: `${nameOf(item)} (${remainingOf(item)})`,
          }))}
          isSelected={({ id }) => id === cabinetMedicineId}
          onSelect={onApplyCabinet}
        />
      )}
      <TextInputField
        label={t('wizard.med.nameLabel')}
        placeholder={t('wizard.med.namePlaceholder')}
        value={name}
        onChangeText={onChangeName}
        autoCapitalize="sentences"
        testID="wizard-name-input"
      />
      <ClinicalSafetyCard compact alerts={safetyAlerts} />
      {matchingCabinetSuggestions.length > 0 && (
        <Card tone="primarySoft" style={{ padding: spacing.md, gap: spacing.sm }}>
          <View style={[styles.title, { gap: spacing.sm }]}>
            <DecorativeIcon name="nav-medications" size={20} color={colors.primary} />
            <Text style={[typography.titleSm, styles.titleText, { color: colors.onSurface }]}>
              {t('wizard.med.duplicateTitle')}
            </Text>
          </View>
          <ChoiceChips
            options={matchingCabinetSuggestions.map((item) => ({
              value: item,
              label: t('wizard.med.duplicateChip', { name: nameOf(item), remaining: remainingOf(item) }),
            }))}
            isSelected={() => false}
            onSelect={onApplyCabinet}
          />
        </Card>
      )}
      {!linkedCabinet && (
        <Note
          icon="nav-medications"
          text={t(effectiveCoursePrivate ? 'wizard.med.autoAddPrivateNote' : 'wizard.med.autoAddSharedNote')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  title: { flexDirection: 'row', alignItems: 'center' },
  titleText: { flex: 1 },
});
