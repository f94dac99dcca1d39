import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, useTheme } from '@/design';
import type { CareEvent } from '@/domain/records/care';
import { getCareEventLabel } from '@/domain/records/labels';
import type { DoctorReportWeightSummary } from '../reportModel';
import { formatWeight, formatWeightChange } from '../reportTexts';
import { TitledPart } from './TitledPart';

const WEIGHT_DECIMALS = 2;
const MOST_WEIGHTS = 5;
const MOST_EVENTS = 6;

export function WeightPart({ summary }: { summary: DoctorReportWeightSummary }) {
  const { t, locale } = useAppTranslation('report');
  const { records, latestKg, deltaKg } = summary;
  return (
    <TitledPart title={t('doctor.screen.weightTitle')} testID="report-weight-section">
      {latestKg !== null && (
        <Badge
          tone="primary"
          label={formatWeight(latestKg, WEIGHT_DECIMALS, locale) + formatWeightChange(deltaKg, locale)}
        />
      )}
      {records.slice(0, MOST_WEIGHTS).map(({ id, dateIso, weightKg, note }) => (
        <Entry
          key={id}
          title={[formatFullDateLocalized(dateIso, locale), note].filter(Boolean).join(' · ')}
          value={formatWeight(weightKg, WEIGHT_DECIMALS, locale)}
        />
      ))}
    </TitledPart>
  );
}

export function CareEventsPart({ events }: { events: readonly CareEvent[] }) {
  const { t, locale } = useAppTranslation('report');
  return (
    <TitledPart
      title={t('doctor.screen.careEventsTitle', { count: events.length })}
      testID="report-care-events-section"
    >
      {events.slice(0, MOST_EVENTS).map(({ id, title, dateIso, type, status, notes }) => (
        <Entry
          key={id}
          title={title}
          value={formatFullDateLocalized(dateIso, locale)}
          details={[getCareEventLabel(type, locale), t(`doctor.careEventStatus.${status}`), notes]
            .filter(Boolean)
            .join(' · ')}
        />
      ))}
    </TitledPart>
  );
}

function Entry({ title, value, details }: { title: string; value: string; details?: string }) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View>
      <View style={[styles.line, { gap: spacing.md }]}>
        <Text style={[typography.bodyMd, styles.title, { color: colors.onSurface }]}>{title}</Text>
        <Text style={[typography.labelLg, typography.tabular, { color: colors.onSurface }]}>{value}</Text>
      </View>
      {details && <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{details}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'baseline' },
  title: { flex: 1, minWidth: 0 },
});
