import { StyleSheet, Text, View } from 'react-native';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, SettingsGroup, useTheme } from '@/design';
import { firstWord } from '@/domain/members/firstWord';
import { getCareEventLabel } from '@/domain/records/labels';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Shows by one of the family's events what others will read in the calendar. */
export function EventPreview() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('auth');
  const members = useKalvioStore((state) => state.snapshot.members);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const isMasked = useKalvioStore(({ snapshot }) => snapshot.calendarSettings.privacyTitleMode === 'MASKED');

  const activeMembers = members.filter(({ isArchived }) => !isArchived);
  const event = careEvents.find(({ status }) => status === 'SCHEDULED') ?? careEvents[0];
  const subject = event ? members.find(({ id }) => id === event.memberId) : activeMembers[0];
  const member = subject?.name ?? t('calendar.preview.defaultMember');
  const fullTitle = event ? `${event.title} · ${member}` : t('calendar.preview.scheduledTitle', { member });
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <SettingsGroup title={t('calendar.groups.preview')} rawChildren>
      <Card style={{ gap: spacing.sm }} testID="calendar-event-preview">
        <View style={[styles.line, { gap: spacing.sm }]}>
          <Badge
            tone="secondary"
            label={event ? getCareEventLabel(event.type, locale) : t('calendar.preview.intakeScheduleBadge')}
          />
          <Text style={[typography.labelMd, quiet]}>
            {event
              ? `${formatShortDateLocalized(event.dateIso, locale)} · ${event.timeIso}`
              : t('calendar.preview.todayDefaultTime')}
          </Text>
        </View>
        <Text style={[typography.titleMd, { color: colors.onSurface }]}>
          {isMasked ? t('calendar.preview.maskedTitle', { member }) : fullTitle}
        </Text>
        <Text style={[typography.bodyMd, quiet]}>
          {isMasked
            ? t('calendar.preview.maskedDescription')
            : event?.notes || t('calendar.preview.defaultDescription')}
        </Text>
        <Text style={[typography.labelMd, quiet]}>
          {t('calendar.preview.membersMeta', {
            members: activeMembers.map(({ name }) => firstWord(name)).join(', '),
          })}
        </Text>
      </Card>
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
});
