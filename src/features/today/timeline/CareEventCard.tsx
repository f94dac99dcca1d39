import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { useLargeText } from '@/components/layout/useLargeText';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  Avatar,
  Badge,
  Button,
  Card,
  resolveCareEventIcon,
  resolveMemberAvatarSource,
  useTheme,
} from '@/design';
import { canViewerMarkSlot } from '@/domain/members/access';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { CareEvent } from '@/domain/records/care';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { formatCareRepeatLabel, getCareEventLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';

const BODY_REACH = { top: 14, left: 14 };
const BADGE_REACH = { top: 12, bottom: 12, left: 8, right: 8 };

interface CareEventCardProps {
  event: CareEvent;
  member: FamilyMember | undefined;
  currentUser: FamilyMember | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
  today: string;
  onOpen: (eventId: string) => void;
  onToggleDone: (eventId: string) => void;
}

export function CareEventCard({
  event,
  member,
  currentUser,
  memberNameDisplayMode,
  today,
  onOpen,
  onToggleDone,
}: CareEventCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const largeText = useLargeText();
  const isDone = event.status === 'DONE';
  const isOverdue = !isDone && event.dateIso < today;
  const canToggle = canViewerMarkSlot(currentUser, member) || currentUser?.id === event.responsibleId;

  const memberName = member
    ? formatMemberDisplayName(member, memberNameDisplayMode)
    : t('common.familyFallback');
  const kind = [
    getCareEventLabel(event.type, locale),
    memberNameDisplayMode === 'AVATAR_ONLY' ? null : memberName,
  ];
  const when = isOverdue
    ? t('timeline.careEvents.overdue', { date: formatShortDateLocalized(event.dateIso, locale) })
    : trimmed(event.timeIso);

  return (
    <Card
      testID={`care-event-card-${event.id}`}
      tone={isDone ? 'low' : 'lowest'}
      padded={false}
      style={isDone && styles.done}
    >
      <View style={styles.row}>
        <PressArea
          reach={BODY_REACH}
          onPress={() => onOpen(event.id)}
          style={[styles.body, largeText && styles.wholeLine, { gap: spacing.md, borderRadius: radius.sm }]}
        >
          <Avatar
            name={member?.name ?? t('timeline.careEvents.careFallback')}
            initials={member?.initials}
            source={resolveMemberAvatarSource(member)}
            isPet={member?.role === 'PET_NO_DEVICE'}
            size={40}
          />
          <View style={styles.texts}>
            <View style={styles.kind}>
              <DecorativeIcon name={resolveCareEventIcon(event.type)} size={16} color={colors.primary} />
              <Text style={[typography.labelMd, styles.kindText, { color: colors.primary }]}>
                {kind.filter(Boolean).join(' · ')}
              </Text>
            </View>
            <Text style={[typography.titleMd, { color: colors.onSurface }, isDone && styles.struck]}>
              {trimmed(event.title)}
            </Text>
            <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
              <Text style={isOverdue && { color: colors.error }}>{when}</Text>
              {event.repeatDays ? ` · ${formatCareRepeatLabel(event.repeatDays, locale)}` : ''}
            </Text>
          </View>
        </PressArea>
        <View style={styles.control}>
          {canToggle && (
            <DoneControl
              title={trimmed(event.title)}
              isDone={isDone}
              onPress={() => onToggleDone(event.id)}
            />
          )}
          {!canToggle && isDone && <Badge tone="success" label={t('timeline.careEvents.done')} />}
          {!canToggle && !isDone && (
            <Badge icon="status-scheduled" label={t('timeline.careEvents.scheduled')} />
          )}
        </View>
      </View>
    </Card>
  );
}

function DoneControl({ title, isDone, onPress }: { title: string; isDone: boolean; onPress: () => void }) {
  const { radius } = useTheme().theme;
  const { t } = useAppTranslation('today');
  if (!isDone) {
    return (
      <Button
        variant="secondary"
        size="sm"
        icon="sys-confirm"
        label={t('timeline.careEvents.mark')}
        accessibilityLabel={`${t('timeline.careEvents.mark')}, ${title}`}
        onPress={onPress}
      />
    );
  }
  return (
    <PressArea
      aria-label={`${t('timeline.careEvents.undoDoneA11y')}, ${title}`}
      reach={BADGE_REACH}
      style={{ borderRadius: radius.sm }}
      onPress={onPress}
    >
      <Badge tone="success" icon="status-taken" label={t('timeline.careEvents.done')} />
    </PressArea>
  );
}

const styles = StyleSheet.create({
  done: { opacity: 0.78 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, padding: 14 },
  body: { ...restOfRow(190), flexDirection: 'row', alignItems: 'center' },
  wholeLine: { flexBasis: '100%' },
  control: { flexShrink: 1, marginLeft: 'auto' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  kind: { flexDirection: 'row', gap: 5 },
  kindText: { flexShrink: 1 },
  struck: { textDecorationLine: 'line-through' },
});
