import { StyleSheet, Text, View } from 'react-native';
import { CardTitle } from '@/components/layout/CardTitle';
import { formatShortDateLocalized, isoDayOfWeek, parseIsoDate, shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import type { Palette } from '@/design/palettes';
import type { DosageUnit } from '@/domain/records/enumerations';
import { formatDoseLabel } from '@/domain/records/labels';
import type { PreviewDay, PreviewPhase } from './coursePreview';

const WEEK = [1, 2, 3, 4, 5, 6, 7];

function dayColors(phase: PreviewPhase, colors: Palette): { fill: string; text: string } {
  switch (phase) {
    case 'today':
      return { fill: colors.primary, text: colors.onPrimary };
    case 'stage1':
      return { fill: colors.secondaryContainer, text: colors.onSecondaryContainer };
    case 'stage2':
      return { fill: colors.primarySoft, text: colors.primary };
    case 'pause':
      return { fill: colors.surfaceContainer, text: colors.onSurfaceVariant };
  }
}

interface PreviewCardProps {
  days: readonly PreviewDay[];
  doseUnit: DosageUnit;
}

/** The coming days in weeks, each coloured by its dose. */
export function PreviewCard({ days, doseUnit }: PreviewCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const daysBefore = days.length > 0 ? isoDayOfWeek(days[0].dateIso) - 1 : 0;
  return (
    <Card style={{ gap: spacing.md }}>
      <CardTitle>{t('courseAdvanced.preview30.title')}</CardTitle>
      <View style={styles.weeks}>
        {WEEK.map((day) => (
          <View key={day} style={styles.cell}>
            <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
              {shortWeekdayByIsoIndex(day, locale)}
            </Text>
          </View>
        ))}
        {WEEK.slice(0, daysBefore).map((day) => (
          <View key={`before ${day}`} style={styles.cell} />
        ))}
        {days.map(({ dateIso, phase, doseAmount }) => {
          const { fill, text } = dayColors(phase, colors);
          const date = formatShortDateLocalized(dateIso, locale);
          return (
            <View key={dateIso} style={styles.cell}>
              <View
                role="img"
                aria-label={
                  doseAmount === null ? date : `${date}, ${formatDoseLabel(doseAmount, doseUnit, locale)}`
                }
                style={[styles.day, { borderRadius: radius.xs, backgroundColor: fill }]}
              >
                <Text style={[typography.labelLg, typography.tabular, { color: text }]}>
                  {parseIsoDate(dateIso)?.day}
                </Text>
              </View>
            </View>
          );
        })}
      </View>
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {t('courseAdvanced.preview30.legend')}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  weeks: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: `${100 / 7}%`, alignItems: 'center', padding: 2 },
  day: { alignSelf: 'stretch', minHeight: 36, alignItems: 'center', justifyContent: 'center' },
});
