import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Badge, Button, Card, resolveCareEventIcon, useTheme } from '@/design';
import { firstWord } from '@/domain/members/firstWord';
import type { CareEvent } from '@/domain/records/care';
import { formatCareRepeatLabel, getCareEventLabel } from '@/domain/records/labels';
import { openScreen } from '@/shell/navigation/openScreen';
import { startSaving } from '@/shell/saving/startSaving';
import { toggleDone } from '../careEvents/toggleDone';
import { eventBadge } from './petBadges';
import { SectionTitle } from './SectionTitle';

/** Names who sees to an event; undefined when he is not in the family. */
type NameOf = (memberId: string) => string | undefined;

interface UpcomingCareProps {
  events: readonly CareEvent[];
  nameOf: NameOf;
  onAdd: () => void;
}

const openEvent = ({ id }: CareEvent) => openScreen({ pathname: '/care-event/[id]', params: { id } });

export function UpcomingCare({ events, nameOf, onAdd }: UpcomingCareProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <View testID="pet-upcoming-care" style={{ gap: spacing.sm }}>
      <SectionTitle title={t('pet.upcomingCareTitle')} actionLabel={t('pet.addEventCta')} onAction={onAdd} />
      {events.length === 0 && (
        <Card style={{ gap: spacing.md }}>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('pet.emptyCareDescription')}
          </Text>
          <Button
            variant="tonal"
            icon="fam-care-event"
            label={t('pet.addCareEventBtn')}
            onPress={() => onAdd()}
          />
        </Card>
      )}
      {events.map((event) => (
        <EventCard key={event.id} event={event} responsibleName={nameOf(event.responsibleId)} />
      ))}
    </View>
  );
}

function EventCard({ event, responsibleName }: { event: CareEvent; responsibleName: string | undefined }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const today = useTodayIso();
  const kind = [
    getCareEventLabel(event.type, locale),
    event.repeatDays && formatCareRepeatLabel(event.repeatDays, locale),
  ];
  const details = [t('pet.responsible', { name: responsibleName ?? t('common.organizer') }), event.notes];
  const markDone = () => toggleDone(event, { done: t('pet.toasts.careEventDone', { title: event.title }) });
  return (
    <Card padded={false}>
      <PressArea
        onPress={() => openEvent(event)}
        style={[styles.event, { gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg }]}
      >
        <DecorativeIcon
          name={resolveCareEventIcon(event.type)}
          size={32}
          color={colors.primary}
          appearance="3d"
        />
        <View style={styles.texts}>
          <Text style={[typography.labelLg, { color: colors.primary }]}>
            {kind.filter(Boolean).join(' · ')}
          </Text>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>{event.title}</Text>
          <Badge {...eventBadge(event, { today, locale })} />
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {details.filter(Boolean).join(' · ')}
          </Text>
        </View>
      </PressArea>
      <View
        style={[
          styles.footer,
          {
            gap: spacing.sm,
            paddingVertical: spacing.sm,
            paddingHorizontal: spacing.lg,
            borderTopColor: colors.outlineVariant,
          },
        ]}
      >
        <Text style={[typography.bodySm, styles.texts, { color: colors.onSurfaceVariant }]}>
          {t('pet.statusScheduled')}
        </Text>
        <Button
          size="sm"
          variant="secondary"
          icon="sys-confirm"
          label={t('pet.markDoneBtn')}
          accessibilityLabel={`${t('pet.markDoneBtn')}: ${event.title}`}
          onPress={() => startSaving(markDone)}
        />
      </View>
    </Card>
  );
}

export function CareTimeline({ events, nameOf }: Omit<UpcomingCareProps, 'onAdd'>) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  return (
    <View testID="pet-care-timeline" style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('pet.careTimelineTitle')}
      </Text>
      <Card padded={false}>
        {events.map((event, index) => (
          <View
            key={event.id}
            style={index > 0 && [styles.divided, { borderTopColor: colors.outlineVariant }]}
          >
            <PressArea
              onPress={() => openEvent(event)}
              style={[
                styles.row,
                {
                  gap: spacing.md,
                  paddingHorizontal: spacing.lg,
                  paddingVertical: spacing.md,
                  borderRadius: radius.lg,
                },
              ]}
            >
              <DecorativeIcon
                name={resolveCareEventIcon(event.type)}
                size={24}
                color={colors.primary}
                appearance="3d"
              />
              <View style={styles.texts}>
                <Text style={[typography.titleSm, { color: colors.onSurface }]}>
                  {`${getCareEventLabel(event.type, locale)} · ${event.title}`}
                </Text>
                <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
                  {`${formatFullDateLocalized(event.dateIso, locale)} · ${firstWord(
                    nameOf(event.responsibleId) ?? t('common.family'),
                  )}`}
                </Text>
              </View>
              <Text style={[typography.labelMd, { color: colors.success }]}>{t('pet.statusDone')}</Text>
            </PressArea>
          </View>
        ))}
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  event: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1, minWidth: 0, gap: 4 },
  footer: { flexDirection: 'row', alignItems: 'center', borderTopWidth: 1 },
  divided: { borderTopWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center' },
});
