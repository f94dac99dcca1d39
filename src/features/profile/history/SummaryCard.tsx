import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, ProgressBar, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { type PeriodKey, summarize } from './diary';
import type { Diary } from './useDiary';

/** From here on in percent, what was taken counts as good, and as fair. */
const GOOD = 85;
const FAIR = 60;

interface SummaryCardProps {
  diary: Diary;
  period: PeriodKey;
  memberId: string | null;
}

/** How much of what was planned was taken. */
export function SummaryCard({ diary, period, memberId }: SummaryCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const [isBreakdownOpen, setIsBreakdownOpen] = useState(false);
  const { summary, shownMembers, membersById } = diary;
  const { adherence, taken, missed, asNeeded } = summary;
  const whose = (memberId !== null && membersById.get(memberId)?.name) || t('history.allFamily');
  return (
    <Card tone="glass" style={{ gap: spacing.md }}>
      <View style={[styles.top, { gap: spacing.sm }]}>
        <View style={styles.figures}>
          <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
            {t(`history.adherenceTitle.${period}`)}
          </Text>
          <Text testID="history-adherence" style={[typography.displayLg, { color: colors.onSurface }]}>
            {percent(adherence)}
          </Text>
        </View>
        <View style={styles.badge}>
          <Badge label={whose} />
        </View>
      </View>
      <ProgressBar
        label={t(`history.adherenceTitle.${period}`)}
        progress={(adherence ?? 0) / 100}
        tone={barTone(adherence ?? 0)}
      />
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {t('history.statsSummary', { taken, missed, prn: asNeeded })}
      </Text>
      {memberId === null && shownMembers.length > 1 && (
        <Breakdown
          diary={diary}
          isOpen={isBreakdownOpen}
          onToggle={() => setIsBreakdownOpen(!isBreakdownOpen)}
        />
      )}
    </Card>
  );
}

function percent(adherence: number | null): string {
  return adherence === null ? '—' : `${adherence}%`;
}

function barTone(adherence: number): 'success' | 'primary' | 'warning' {
  if (adherence >= GOOD) return 'success';
  return adherence >= FAIR ? 'primary' : 'warning';
}

interface BreakdownProps {
  diary: Diary;
  isOpen: boolean;
  onToggle: () => void;
}

function Breakdown({ diary, isOpen, onToggle }: BreakdownProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { focused, focusHandlers } = useFocusRing();
  return (
    <View style={{ gap: spacing.sm }}>
      <Pressable
        {...focusHandlers}
        role="button"
        aria-expanded={isOpen}
        onPress={() => onToggle()}
        style={[
          styles.link,
          { minHeight: componentSizes.touchMin, marginVertical: -spacing.md, borderRadius: radius.xs },
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      >
        <Text style={[typography.labelLg, { color: colors.primary }]}>
          {t(isOpen ? 'history.hideBreakdown' : 'history.showBreakdown')}
        </Text>
      </Pressable>
      {isOpen &&
        diary.shownMembers.map(({ id, name }) => {
          const own = summarize(diary.entries.filter(({ slot }) => slot.memberId === id));
          return (
            <View key={id} style={{ gap: spacing.xs }}>
              <View style={[styles.top, styles.level, { gap: spacing.sm }]}>
                <Text style={[typography.bodyMd, styles.name, { color: colors.onSurface }]}>{name}</Text>
                <Text style={[typography.bodySm, typography.tabular, { color: colors.onSurfaceVariant }]}>
                  {`${percent(own.adherence)} (${own.taken}/${own.planned})`}
                </Text>
              </View>
              <ProgressBar label={name} progress={(own.adherence ?? 0) / 100} />
            </View>
          );
        })}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', justifyContent: 'space-between' },
  level: { alignItems: 'center' },
  figures: { flexShrink: 1, gap: 2 },
  badge: { flexShrink: 1, maxWidth: '60%' },
  link: { alignSelf: 'flex-start', justifyContent: 'center' },
  name: { flex: 1, minWidth: 0 },
});
