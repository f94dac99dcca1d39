/*
 * Draws the cards of a care event's page: the summary of what is planned, the notes and the
 * earlier times it was done. The event, its member and the responsible person come in as props,
 * while weights, the calendar setting and the other events are read from the store. Records may
 * lack fields, so the member's name, the responsible person and the notes have a text to fall back
 * on, and joined leaves out a missing date or time together with its separator.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { formatFullDateLocalized, formatShortDateLocalized } from '@/core/dates';
import { formatDecimalLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Avatar, Badge, Card, resolveCareEventIcon, resolveMemberAvatarSource, useTheme } from '@/design';
import type { CareEvent } from '@/domain/records/care';
import { formatCareRepeatLabel, getCareEventLabel } from '@/domain/records/labels';
import { calendar } from '@/platform/calendar';
import { useKalvioStore } from '@/store/useKalvioStore';
import { latestWeight } from '../latestWeight';
import { isPet } from './careEventForm';
import { careHistory } from './careHistory';
import type { CareEventView } from './useCareEvent';

const AVATAR_SIZE = 48;

/** What is planned, for whom and when. */
export function CareEventSummary({ event, member, responsible }: CareEventView) {
  // A DONE event gets the success badge. Whatever other status it has, the badge shows the planned
  // date and time, so an event whose day has passed still shows when it was due.
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const exportsCalendar = useKalvioStore((state) => state.snapshot.calendarSettings.oneWayEnabled);
  // Looked up for pets alone; for a person the result stays undefined and no weight is printed.
  // The selector returns the bare number, so a change elsewhere in the store does not redraw the
  // card.
  const weight = useKalvioStore(({ snapshot }) =>
    isPet(member) ? latestWeight(snapshot.weightRecords, event.memberId)?.weightKg : undefined,
  );
  const name = member?.name ?? t('common.profileFallback');
  // Compared with undefined and not tested for truth, so that a weight of 0 would still be
  // printed. The suffix is glued straight onto the name, so the translated text has to bring its
  // own space or separator.
  const weightText =
    weight === undefined
      ? ''
      : t('careEventDetail.petWeightSuffix', { weight: formatDecimalLocalized(weight, 2, locale) });
  // Pairs of label and value. The label is also the key in the list below, so two facts must not
  // share one.
  const facts = [
    [t('careEventDetail.repeatLabel'), formatCareRepeatLabel(event.repeatDays, locale)],
    [t('careEventDetail.responsibleLabel'), responsible?.name ?? t('common.organizerFallback')],
    [t('careEventDetail.reminderLabel'), t('careEventDetail.atTime', { time: event.timeIso })],
  ];
  // Where the platform has no calendar the fact is left out altogether. Where it has one, the text
  // follows the calendar setting of the whole snapshot and says nothing about this event in
  // particular.
  if (calendar.isSupported) {
    const exported = exportsCalendar ? 'careEventDetail.calendarEnabled' : 'careEventDetail.calendarDisabled';
    facts.push([t('careEventDetail.calendarLabel'), t(exported)]);
  }
  return (
    <Card tone="glass" testID="care-event-summary" style={{ gap: spacing.lg }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <Avatar
          name={name}
          initials={member?.initials}
          source={resolveMemberAvatarSource(member)}
          isPet={isPet(member)}
          size={AVATAR_SIZE}
        />
        <View style={[styles.texts, { gap: spacing.xs }]}>
          <View style={[styles.top, { columnGap: spacing.sm }]}>
            <View style={styles.kind}>
              <DecorativeIcon
                name={resolveCareEventIcon(event.type)}
                size={20}
                color={colors.primary}
                appearance="3d"
              />
              <Text style={[typography.labelLg, styles.kindText, { color: colors.primary }]}>
                {getCareEventLabel(event.type, locale)}
              </Text>
            </View>
            {event.status === 'DONE' ? (
              <Badge tone="success" icon="status-taken" label={t('careEventDetail.done')} />
            ) : (
              <Badge
                tone="primary"
                icon="status-scheduled"
                label={joined(formatShortDateLocalized(event.dateIso, locale), event.timeIso)}
              />
            )}
          </View>
          <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
            {event.title}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{name + weightText}</Text>
        </View>
      </View>
      <View
        style={[
          styles.facts,
          { rowGap: spacing.md, paddingTop: spacing.lg, borderTopColor: colors.outlineVariant },
        ]}
      >
        {facts.map(([label, value]) => (
          <View key={label} style={styles.fact}>
            <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>{value}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

/**
 * Missing and empty notes are treated alike: the same test picks both the replacement text and its
 * paler colour, so a placeholder never looks like a real note.
 */
export function CareEventNotes({ notes }: Pick<CareEvent, 'notes'>) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <Card style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('careEventDetail.notesTitle')}
      </Text>
      <Text style={[typography.bodyMd, { color: notes ? colors.onSurface : colors.onSurfaceVariant }]}>
        {notes || t('careEventDetail.notesEmpty')}
      </Text>
    </Card>
  );
}

/** When the same was done before. */
export function CareEventHistory({ event }: { event: CareEvent }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const events = useKalvioStore((state) => state.snapshot.careEvents);
  // Worked out from the whole list at each render, so an event completed elsewhere is taken into
  // account as soon as the snapshot changes. The dividing line is drawn above an entry and skipped
  // for the first: three entries have two lines between them.
  const history = careHistory(event, events);
  return (
    <Card testID="care-event-history" style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('careEventDetail.historyTitle')}
      </Text>
      {history.length === 0 && (
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('careEventDetail.historyEmpty')}
        </Text>
      )}
      {history.map(({ id, dateIso, timeIso }, index) => (
        <View
          key={id}
          style={[
            styles.entry,
            { gap: spacing.md, paddingVertical: spacing.sm, borderTopColor: colors.outlineVariant },
            index > 0 && styles.divided,
          ]}
        >
          <Text style={[typography.bodyMd, typography.tabular, styles.texts, { color: colors.onSurface }]}>
            {joined(formatFullDateLocalized(dateIso, locale), timeIso)}
          </Text>
          <Badge tone="success" label={t('careEventDetail.done')} />
        </View>
      ))}
    </Card>
  );
}

/** Without what a record lacks. */
function joined(...parts: (string | undefined)[]): string {
  // A date of '5 May' and a time of '09:00' become '5 May · 09:00'. Without the time it is '5 May'
  // with no dot left hanging, and with neither it is an empty text.
  return parts.filter(Boolean).join(' · ');
}

/**
 * A fact takes half the width, so four of them stand in two rows, and three leave the last one
 * alone in the second. The minWidth of 0 lets long titles wrap inside their column in a browser,
 * where a flex item would otherwise refuse to become narrower than its longest word.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start' },
  // Where the badge does not fit beside the kind, it stands below it.
  top: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 4 },
  texts: { flex: 1, minWidth: 0 },
  kind: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  kindText: { flexShrink: 1 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', borderTopWidth: 1 },
  fact: { width: '50%', paddingRight: 12, gap: 2 },
  entry: { flexDirection: 'row', alignItems: 'center' },
  divided: { borderTopWidth: 1 },
});
