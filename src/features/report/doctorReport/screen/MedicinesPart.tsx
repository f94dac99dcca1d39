import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, useTheme } from '@/design';
import { type DoctorReportCourseRow, medicineNameOf } from '../courseRow';
import { adherenceTone, formatPercent } from '../intakeFigures';
import type { ReportSections } from '../reportModel';
import { TitledPart } from './TitledPart';

interface MedicinesPartProps {
  rows: readonly DoctorReportCourseRow[];
  sections: ReportSections;
}

export function MedicinesPart({ rows, sections }: MedicinesPartProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <TitledPart title={t('doctor.screen.medsSectionTitle')}>
      {rows.map((row, index) => (
        <View
          key={row.course.id}
          style={index > 0 && [styles.next, { paddingTop: spacing.sm, borderColor: colors.outlineVariant }]}
        >
          <Medicine row={row} sections={sections} />
        </View>
      ))}
      {rows.length === 0 && (
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('doctor.screen.medsEmpty')}
        </Text>
      )}
    </TitledPart>
  );
}

function Medicine({ row, sections }: { row: DoctorReportCourseRow; sections: ReportSections }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { innLabel, missedDatesRu, titrationSummaryRu } = row;
  const quiet = [typography.bodySm, { color: colors.onSurfaceVariant }];
  return (
    <View style={styles.medicine}>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <Text style={[typography.titleSm, styles.name, { color: colors.onSurface }]}>
          {medicineNameOf(row)}
        </Text>
        <Badge tone={adherenceTone(row.adherencePercent)} label={intakeCounts(row)} />
      </View>
      {!row.isRunning && (
        <Text style={[typography.labelLg, { color: colors.onSurface }]}>{row.statusLabelRu}</Text>
      )}
      {innLabel && (
        <Text style={quiet}>{t('doctor.screen.innAndForm', { inn: innLabel, form: row.formLabelRu })}</Text>
      )}
      <Text style={quiet}>
        {t('doctor.screen.doseScheduleMeal', {
          dose: row.currentDoseLabelRu,
          schedule: row.scheduleLabelRu,
          meal: row.mealLabelRu,
        })}
      </Text>
      {sections.includeTitration && titrationSummaryRu && (
        <Text style={quiet}>{t('doctor.screen.titrationLine', { summary: titrationSummaryRu })}</Text>
      )}
      {sections.includeSkipReasons && missedDatesRu.length > 0 && (
        <Text style={[typography.bodySm, { color: colors.error }]}>
          {t('doctor.screen.missedDatesLine', { count: row.missedCount, dates: missedDatesRu.join(', ') })}
        </Text>
      )}
      {row.unmarkedCount > 0 && (
        <Text style={quiet}>{t('doctor.unmarkedCount', { count: row.unmarkedCount })}</Text>
      )}
    </View>
  );
}

function intakeCounts({ adherencePercent, isPrn, taken, total }: DoctorReportCourseRow): string {
  if (isPrn) return `${taken} PRN`;
  return `${taken}/${total}${adherencePercent === null ? '' : ` · ${formatPercent(adherencePercent)}`}`;
}

const styles = StyleSheet.create({
  next: { borderTopWidth: 1 },
  medicine: { gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center' },
  name: { flex: 1, minWidth: 0 },
});
