import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { formatFullDateLocalized, formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, MedicationFormTile, useTheme } from '@/design';
import { nameWithStrength } from '@/domain/cabinet/courseNames';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { doseRule, readFigure } from '@/domain/intakes/typedFigures';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type {
  DosageUnit,
  MealRelation,
  MedicationForm,
  MemberNameDisplayMode,
} from '@/domain/records/enumerations';
import { formatDoseAmount, getFormLabel, getMealLabel, getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import type { WizardStage } from './wizardForm';

export interface CourseLiveSummaryCardProps {
  form: MedicationForm;
  name: string;
  selectedMember: FamilyMember | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
  doseAmount: number;
  doseText: string | null;
  doseUnit: DosageUnit;
  mealRelation: MealRelation;
  scheduleSummaryText: string;
  /** Null without an end. */
  effectiveDurationDays: number | null;
  startDateIso: string;
  calculatedEndDateIso: string | null;
  titrationSupported: boolean;
  titrationEnabled: boolean;
  titrationSteps: readonly WizardStage[];
  /** As typed, like the pack's size. */
  remainingUnits: string;
  packSize: string;
  /** In which the stock is counted. */
  stockUnit: DosageUnit;
  overrideQuietHours: boolean;
  linkedCabinet: CabinetMedicine | undefined;
  autoAddToCabinet: boolean;
  /** Empty for none. */
  cabinetExpiryIso: string;
  isSelectedDependent: boolean;
  effectiveCoursePrivate: boolean;
}

/** The course as it stands while it is being entered. */
export function CourseLiveSummaryCard(props: CourseLiveSummaryCardProps) {
  const { form, name, selectedMember, memberNameDisplayMode, linkedCabinet, autoAddToCabinet } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const member = selectedMember && formatMemberDisplayName(selectedMember, memberNameDisplayMode, true);
  return (
    <Card tone="low" style={{ gap: spacing.md }} testID="wizard-summary">
      <Text style={[typography.titleMd, { color: colors.onSurface }]}>{t('wizard.summary.title')}</Text>
      <View style={[styles.row, { gap: spacing.md }]}>
        <MedicationFormTile form={form} size={40} iconSize={22} />
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>
            {name.trim() || t('wizard.summary.noMedicine')}
          </Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {member || t('common.you')} · {getFormLabel(form, locale)}
          </Text>
        </View>
      </View>
      <View style={[styles.rule, { backgroundColor: colors.outlineVariant }]} />
      <CourseLines {...props} />
      <View style={[styles.row, { gap: spacing.sm }]}>
        <DecorativeIcon name="nav-medications" size={18} color={colors.primary} />
        <Line emphasized={Boolean(linkedCabinet) || autoAddToCabinet}>
          <CabinetText {...props} />
        </Line>
      </View>
      <Line emphasized={props.effectiveCoursePrivate}>{t(`wizard.summary.${accessTextOf(props)}`)}</Line>
    </Card>
  );
}

function CourseLines(props: CourseLiveSummaryCardProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const { doseUnit, mealRelation } = props;
  const { startDateIso, calculatedEndDateIso, effectiveDurationDays } = props;
  const unit = getUnitLabel(doseUnit, locale);
  const start = formatShortDateLocalized(startDateIso, locale);
  const stages = props.titrationSupported && props.titrationEnabled ? props.titrationSteps : [];
  /** None while what is typed is no possible dose. */
  const doseOf = ({ doseText = null, doseAmount }: Pick<WizardStage, 'doseText' | 'doseAmount'>) => {
    const dose = doseText === null ? doseAmount : readFigure(doseText, doseRule(doseUnit));
    return formatDoseAmount(dose ?? Number.NaN, locale);
  };
  return (
    <>
      <Line>
        {t('wizard.summary.doseLine', {
          dose: doseOf(stages[0] ?? props),
          unit,
          meal: getMealLabel(mealRelation, locale),
        })}
      </Line>
      <Line>{t('wizard.summary.scheduleLine', { summary: props.scheduleSummaryText })}</Line>
      <Line>
        {effectiveDurationDays === null
          ? t('wizard.summary.durationOngoing', { start })
          : t('wizard.summary.durationRange', {
              days: effectiveDurationDays,
              start,
              end: formatShortDateLocalized(calculatedEndDateIso ?? startDateIso, locale),
            })}
      </Line>
      {stages.length > 0 && (
        <Line emphasized>
          {t('wizard.summary.titrationLine', {
            steps: stages
              .map((stage) =>
                t('wizard.summary.titrationStep', {
                  dose: doseOf(stage),
                  unit,
                  days: stage.durationValue,
                }),
              )
              .join(' → '),
          })}
        </Line>
      )}
      <Line>
        {t('wizard.summary.stockLine', stockTexts(props, locale))}
        {props.overrideQuietHours && t('wizard.summary.overrideQuietSuffix')}
      </Line>
    </>
  );
}

function Line({ emphasized = false, children }: { emphasized?: boolean; children: ReactNode }) {
  const { colors, typography } = useTheme().theme;
  return (
    <Text
      style={[
        typography.bodyMd,
        styles.line,
        { color: emphasized ? colors.primary : colors.onSurfaceVariant },
      ]}
    >
      {children}
    </Text>
  );
}

/** The stock that the course will draw on: that of its medicine, or what is entered. */
function stockTexts(props: CourseLiveSummaryCardProps, locale: LocaleCode) {
  const { linkedCabinet, remainingUnits, packSize, stockUnit } = props;
  const amount = (units: number) => formatNumberLocalized(units, 1, locale);
  return {
    remaining: linkedCabinet ? amount(getEffectiveCabinetRemaining(linkedCabinet)) : remainingUnits,
    packSize: linkedCabinet ? amount(linkedCabinet.packSize) : packSize,
    unit: getUnitLabel(stockUnit, locale),
  };
}

function CabinetText(props: CourseLiveSummaryCardProps) {
  const { linkedCabinet, autoAddToCabinet, cabinetExpiryIso } = props;
  const { t, locale } = useAppTranslation('cabinet');
  const stock = stockTexts(props, locale);
  if (linkedCabinet)
    return t('wizard.summary.cabinetLinked', { ...stock, name: nameWithStrength(linkedCabinet) });
  if (!autoAddToCabinet) return t('wizard.summary.cabinetNone');
  if (!cabinetExpiryIso) return t('wizard.summary.cabinetAutoAdd', stock);
  const expiry = formatFullDateLocalized(cabinetExpiryIso, locale);
  return t('wizard.summary.cabinetAutoAddWithExpiry', { ...stock, expiry });
}

function accessTextOf({
  isSelectedDependent,
  effectiveCoursePrivate,
  linkedCabinet,
}: CourseLiveSummaryCardProps) {
  if (isSelectedDependent) return 'accessDependent';
  if (!effectiveCoursePrivate) return 'accessShared';
  return linkedCabinet && linkedCabinet.visibility !== 'PRIVATE'
    ? 'accessPrivateSharedCabinet'
    : 'accessPrivateOnlyYou';
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  rule: { height: 1 },
  line: { flexShrink: 1 },
});
