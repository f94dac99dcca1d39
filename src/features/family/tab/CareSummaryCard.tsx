import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useLargeText } from '@/components/layout/useLargeText';
import { todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, ProgressBar, resolveCareEventIcon, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type {
  FamilyAttentionItem,
  FamilyCareSummary,
  UpcomingCareEventEntry,
} from '@/domain/members/familyCare';
import { openScreen } from '@/shell/navigation/openScreen';
import { startSaving } from '@/shell/saving/startSaving';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { attentionText, careEventMoment, progressText } from './careTexts';

/** How the family's day stands, who needs attention, and what care events are near. */
export function CareSummaryCard({ summary }: { summary: FamilyCareSummary }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { totalSlotsToday, overdueSlotsToday, attentionItems, upcomingCareEvents } = summary;
  if (totalSlotsToday === 0 && upcomingCareEvents.length === 0) return null;
  const needsAttention = overdueSlotsToday > 0;
  return (
    <Card tone="glass" testID="family-care-summary" style={{ gap: spacing.md }}>
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <DecorativeIcon name="nav-schedule" size={32} appearance="3d" />
        <View style={styles.title}>
          <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
            {t('tab.pulse.title')}
          </Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {progressText(summary, locale)}
          </Text>
        </View>
        {needsAttention ? (
          <Badge
            tone="warning"
            icon="status-attention"
            label={t('tab.pulse.attentionCount', { count: overdueSlotsToday })}
          />
        ) : (
          <Badge tone="success" icon="status-taken" label={t('tab.pulse.onTrack')} />
        )}
      </View>
      {totalSlotsToday > 0 && (
        <ProgressBar
          label={t('tab.pulse.title')}
          progress={summary.progressRatio}
          tone={needsAttention ? 'warning' : 'success'}
        />
      )}
      {attentionItems.map((item) => (
        <AttentionLine key={item.member.id} item={item} />
      ))}
      {upcomingCareEvents.length > 0 && (
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('tab.pulse.upcomingCareTitle')}
        </Text>
      )}
      {upcomingCareEvents.map((entry) => (
        <CareEventLine key={entry.event.id} entry={entry} />
      ))}
    </Card>
  );
}

function AttentionLine({ item }: { item: FamilyAttentionItem }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { focused, focusHandlers } = useFocusRing();
  const largeText = useLargeText();
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const atEnd = largeText && styles.atEnd;
  const { member, medicationName, slotId } = item;

  const openIntakes = () => {
    const { setSelectedDate, setTodayQuickFilter } = useKalvioStore.getState();
    // The screen keeps the day that was last looked at: tomorrow's dose would be marked for today's.
    setSelectedDate(todayIso());
    setTodayQuickFilter(member.id);
    openScreen('/(tabs)/today');
  };
  const remind = () => {
    const { sendFamilyIntakeReminder } = useKalvioStore.getState();
    const nudge = { targetMemberName: member.name, medicationName, slotId };
    inBackground(() => sendFamilyIntakeReminder(nudge));
  };
  return (
    <View style={largeText ? undefined : [styles.line, { gap: spacing.sm }]}>
      <Pressable
        {...focusHandlers}
        role="button"
        onPress={openIntakes}
        style={[
          !largeText && styles.texts,
          { borderRadius: radius.xs },
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      >
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>
          {`${member.name} · ${medicationName}`}
        </Text>
        <Text style={[typography.bodySm, { color: colors.error }]}>{attentionText(item, locale)}</Text>
      </Pressable>
      {item.canNudge && isSignedIn ? (
        <Button size="sm" variant="tonal" label={t('tab.pulse.remindBtn')} onPress={remind} style={atEnd} />
      ) : (
        <Button
          size="sm"
          variant="ghost"
          label={t('tab.pulse.goToIntakesBtn')}
          onPress={openIntakes}
          style={atEnd}
        />
      )}
    </View>
  );
}

function CareEventLine({ entry }: { entry: UpcomingCareEventEntry }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { event, member } = entry;
  const markDone = () => startSaving(() => useKalvioStore.getState().toggleCareEventDone(event.id));
  return (
    <View style={[styles.line, { gap: spacing.sm }]}>
      <DecorativeIcon name={resolveCareEventIcon(event.type)} size={24} color={colors.primary} />
      <View style={styles.texts}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>
          {`${event.title} · ${member.name}`}
        </Text>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {careEventMoment(entry, locale)}
        </Text>
      </View>
      <Button
        size="sm"
        variant="ghost"
        label={t('common.done')}
        accessibilityLabel={`${t('common.done')}: ${event.title}`}
        onPress={markDone}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0 },
  // Where less is left beside it, the badge goes below.
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 160 },
  atEnd: { alignSelf: 'flex-end' },
});
