import { StyleSheet, Text, View } from 'react-native';
import { addDays, formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { adherenceTone, formatPercent } from '../intakeFigures';
import type { DoctorReport } from './useDoctorReport';

/** Whose report it is, of which days, and how much of what was planned was taken. */
export function ReportHeading({ view }: { view: DoctorReport }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  const { days, report, untilIso } = view;
  const adherence = report?.model.adherencePercent ?? null;
  const tone = adherenceTone(adherence);
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <View
      style={[
        styles.line,
        { columnGap: spacing.lg, rowGap: spacing.sm, paddingBottom: spacing.md, borderColor: colors.primary },
      ]}
    >
      <View style={styles.whose}>
        <Text style={[typography.labelSm, styles.brand, { color: colors.primary }]}>
          {t('doctor.screen.docBrand')}
        </Text>
        <Text style={[typography.headlineSm, { color: colors.onSurface }]}>
          {report?.patient.name ?? t('doctor.screen.profileFallback')}
        </Text>
        <Text style={[typography.bodySm, quiet]}>
          {t('doctor.screen.periodRangeLine', {
            since: formatFullDateLocalized(addDays(untilIso, -days), locale),
            until: formatFullDateLocalized(untilIso, locale),
            days,
          })}
        </Text>
      </View>
      <View>
        <Text style={[typography.labelSm, quiet]}>{t('doctor.screen.adherenceLabel')}</Text>
        <Text
          testID="report-adherence"
          style={[
            typography.displayMd,
            { color: tone === 'warning' || tone === 'error' ? colors[tone] : colors.primary },
          ]}
        >
          {formatPercent(adherence)}
        </Text>
        <Text style={[typography.labelMd, quiet]}>
          {t('doctor.screen.takenOfTotal', {
            taken: report?.model.takenPlanned ?? 0,
            total: report?.model.plannedTotal ?? 0,
          })}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', borderBottomWidth: 2 },
  whose: { flexGrow: 1, flexShrink: 1, flexBasis: 180, gap: 2 },
  brand: { fontWeight: '700', letterSpacing: 1 },
});
