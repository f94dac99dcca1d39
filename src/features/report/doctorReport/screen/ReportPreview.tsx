import { StyleSheet, Text, View } from 'react-native';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import { textsOf } from '@/domain/records/storedLists';
import { CareEventsPart, WeightPart } from './CareAndWeightParts';
import { KeyFigures } from './KeyFigures';
import { MedicinesPart } from './MedicinesPart';
import { ReportHeading } from './ReportHeading';
import { TitledPart } from './TitledPart';
import type { DoctorReport } from './useDoctorReport';

/** The report in short, as the doctor will see it. */
export function ReportPreview({ view }: { view: DoctorReport }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { report, sections } = view;
  const model = report?.model;
  const allergies = textsOf(report?.patient.allergies);
  const badges = [styles.badges, { gap: spacing.xs }];
  return (
    <Card tone="glass" style={{ gap: spacing.lg }}>
      <ReportHeading view={view} />
      {allergies.length > 0 && (
        <View style={badges}>
          {allergies.map((allergy, index) => (
            <Badge key={index} tone="error" label={t('doctor.screen.allergyBadge', { allergy })} />
          ))}
        </View>
      )}
      {model && <KeyFigures model={model} sections={sections} />}
      {model && sections.includeClinicalSafety && model.safetyAlerts.length > 0 && (
        <View testID="report-clinical-safety-section">
          <ClinicalSafetyCard
            compact
            alerts={model.safetyAlerts}
            title={t('doctor.screen.safetyCardTitle', { count: model.safetyAlerts.length })}
            testID="report-safety-card"
          />
        </View>
      )}
      <MedicinesPart rows={model?.courseRows ?? []} sections={sections} />
      {model?.withoutPrivateRu && (
        <Text style={[typography.bodyMd, { color: colors.onSurface }]}>{model.withoutPrivateRu}</Text>
      )}
      {model && sections.includeSkipReasons && model.skipReasons.length > 0 && (
        <TitledPart title={t('doctor.screen.skipReasonsTitle')} testID="report-skip-reasons-section">
          <View style={badges}>
            {model.skipReasons.map(({ reasonKey, labelRu, count }) => (
              <Badge
                key={reasonKey}
                tone={reasonKey === 'FELT_UNWELL' ? 'error' : 'warning'}
                label={`${labelRu}: ${count}`}
              />
            ))}
          </View>
        </TitledPart>
      )}
      {model && sections.includeCareAndWeight && model.weightSummary.records.length > 0 && (
        <WeightPart summary={model.weightSummary} />
      )}
      {model && sections.includeCareAndWeight && model.careEvents.length > 0 && (
        <CareEventsPart events={model.careEvents} />
      )}
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{t('doctor.disclaimer')}</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  badges: { flexDirection: 'row', flexWrap: 'wrap' },
});
