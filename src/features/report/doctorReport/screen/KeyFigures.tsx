import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { formatPercent } from '../intakeFigures';
import type { DoctorReportModel, ReportSections } from '../reportModel';

interface KeyFiguresProps {
  model: DoctorReportModel;
  sections: ReportSections;
}

export function KeyFigures({ model, sections }: KeyFiguresProps) {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { courseRows, missedPlanned, unmarkedPlanned, prnTaken, punctualPercent } = model;
  // While past intakes are open, no miss is no success yet.
  const withoutMisses = unmarkedPlanned > 0 ? colors.onSurface : colors.success;
  return (
    <View testID="report-kpi-grid" style={[styles.figures, { gap: spacing.sm }]}>
      <Figure
        label={t('doctor.screen.kpiMissed')}
        value={`${missedPlanned}`}
        color={missedPlanned > 0 ? colors.error : withoutMisses}
      />
      <Figure
        label={t('doctor.screen.kpiCoursesPrn')}
        value={prnTaken > 0 ? `${courseRows.length} · ${prnTaken}` : `${courseRows.length}`}
      />
      {sections.includeActualTime && (
        <Figure label={t('doctor.screen.kpiOnTime')} value={formatPercent(punctualPercent)} />
      )}
    </View>
  );
}

function Figure({ label, value, color }: { label: string; value: string; color?: string }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.figure,
        {
          padding: spacing.md,
          borderRadius: radius.md,
          borderColor: colors.glass.rimBorder,
          backgroundColor: colors.glass.cardSubtleFill,
        },
      ]}
    >
      <Text style={[typography.labelSm, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <Text style={[typography.titleLg, typography.tabular, { color: color ?? colors.onSurface }]}>
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', flexWrap: 'wrap' },
  figure: { flexGrow: 1, flexBasis: 96, justifyContent: 'space-between', borderWidth: 1 },
});
