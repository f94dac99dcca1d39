import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { restOfRow } from '@/components/layout/restOfRow';
import { useLargeText } from '@/components/layout/useLargeText';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  Badge,
  IntakeActionButton,
  MarqueeText,
  MedicationFormTile,
  useBreakpoint,
  useTheme,
} from '@/design';
import { noBrowserRing, useFocusRing } from '@/design/useFocusRing';
import type { CoursesById, DayProgress } from '@/domain/intakes/dayProgress';
import { slotTime } from '@/domain/intakes/slotMoment';
import {
  canViewerMarkSlot,
  canViewerRemindTarget,
  isCoursePrivateToOwner,
  isDependentMember,
} from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { MemberNameDisplayMode, SlotStatus } from '@/domain/records/enumerations';
import { formatDoseLabel, getMealLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import type { IntakeHandlers, MembersById } from '../todayTypes';
import { describeCountdown } from './countdown';

/** Its surface is as dark in both themes. */
const WHITE = '#FFFFFF';
const UNTIMED = '09:00';

const STATUS_TEXTS: Partial<Record<SlotStatus, TextKey<'today'>>> = {
  SNOOZED: 'hero.status.snoozed',
  DUE: 'hero.status.due',
};

type HeroHandlers = Pick<IntakeHandlers, 'onOpenDetails' | 'onMarkTaken' | 'onSnooze' | 'onRemind'>;

export interface NextIntakeHeroProps extends HeroHandlers {
  nextSlot: IntakeSlot | null;
  progress: DayProgress;
  medsById: CoursesById;
  membersById: MembersById;
  medications: readonly Course[];
  currentUser: FamilyMember | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
}

/** Puts the next intake of the day in front of the user, and says so when nothing is left. */
export function NextIntakeHero(props: NextIntakeHeroProps) {
  const { nextSlot, progress, medsById } = props;
  if (!nextSlot) {
    const isComplete = progress.plannedTotal > 0 && progress.completionPercent === 100;
    return isComplete ? <AllDone progress={progress} /> : null;
  }
  const course = medsById.get(nextSlot.medicationId);
  // Each has buttons of its own: pressed again, "Taken" must not mark the intake that follows.
  return course ? <NextIntake key={nextSlot.id} {...props} slot={nextSlot} course={course} /> : null;
}

function AllDone({ progress: { plannedTaken, plannedTotal } }: Pick<NextIntakeHeroProps, 'progress'>) {
  const { colors, elevation, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const color = colors.onSuccessContainer;
  return (
    <View
      testID="hero-all-done"
      style={[
        styles.card,
        styles.allDone,
        elevation.sm,
        { borderRadius: radius.xl, backgroundColor: colors.successContainer },
      ]}
    >
      <View style={[styles.line, styles.wrapping]}>
        <Badge tone="success" icon="status-taken" label={t('hero.allDoneBadge')} />
        <Text style={[typography.titleMd, typography.tabular, styles.atEnd, { color }]}>
          {`${plannedTaken}/${plannedTotal}`}
        </Text>
      </View>
      <Text style={[typography.titleLg, { color }]}>{t('hero.allDoneTitle')}</Text>
      <Text style={[typography.bodyMd, { color }]}>{t('hero.allDoneBody')}</Text>
    </View>
  );
}

type NextIntakeProps = NextIntakeHeroProps & { slot: IntakeSlot; course: Course };

function NextIntake(props: NextIntakeProps) {
  const { slot, course, onOpenDetails } = props;
  const { colors, elevation, radius, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const { focused, focusHandlers } = useFocusRing();
  const { isCompact, isMedium: isNarrow } = useBreakpoint();
  const largeText = useLargeText();
  const dose = formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, locale);
  const time = slotTime(slot) ?? UNTIMED;
  const medicine = (
    <>
      <MarqueeText
        testID="hero-next-med-name"
        text={course.name}
        style={[typography.titleLg, styles.strong]}
      />
      <Text style={[typography.bodyMd, styles.quiet]}>
        {`${dose} · ${getMealLabel(course.mealRelation, locale)}`}
      </Text>
    </>
  );
  return (
    <View
      testID="hero-next-intake"
      style={[
        styles.card,
        elevation.hero3d,
        { borderRadius: radius.xl, backgroundColor: colors.primaryContainer },
      ]}
    >
      <Pressable
        {...focusHandlers}
        role="button"
        aria-label={t('hero.openDetailsA11y', { medication: course.name })}
        onPress={() => onOpenDetails(slot.id)}
        style={({ pressed }) => [
          styles.upper,
          { borderRadius: radius.md },
          pressed && styles.pressed,
          focused ? styles.ring : noBrowserRing,
        ]}
      >
        <Circumstances {...props} />
        <View style={[styles.line, styles.wrapping, !isNarrow && styles.medicine]}>
          <MedicationFormTile form={course.form} size={isNarrow ? 40 : 48} />
          {isCompact && <View style={[styles.texts, largeText && styles.aboveTime]}>{medicine}</View>}
          <View style={[styles.time, styles.atEnd, { borderRadius: radius.sm }]}>
            <Text
              style={[isNarrow ? typography.titleMd : typography.titleLg, typography.tabular, styles.strong]}
            >
              {time}
            </Text>
          </View>
        </View>
        {/* Beside the timeline the card is too narrow for a name between the tile and the time. */}
        {!isCompact && <View style={styles.textsBelow}>{medicine}</View>}
      </Pressable>
      {/* The morning's and the evening's would sound alike. */}
      <Actions {...props} about={[course.name, dose, time].join(', ')} />
    </View>
  );
}

/** One line above the medicine: how the intake stands, whose it is and when it is due. */
function Circumstances({
  slot,
  course,
  progress,
  membersById,
  currentUser,
  memberNameDisplayMode,
}: NextIntakeProps) {
  const { typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const member = membersById.get(slot.memberId);
  const isPrivate = currentUser?.id === slot.memberId && isCoursePrivateToOwner(course, member);
  const countdown = describeCountdown(progress.minutesUntilNext);
  const memberLabel = member
    ? formatMemberDisplayName(member, memberNameDisplayMode)
    : t('common.youFallback');
  return (
    <View style={[styles.line, styles.wrapping]}>
      <HeroChip icon="status-scheduled" label={t(STATUS_TEXTS[slot.status] ?? 'hero.status.next')} />
      {isPrivate && <HeroChip icon="sys-security" label={t('hero.private')} />}
      {member && memberNameDisplayMode === 'AVATAR_ONLY' ? (
        <MemberAvatar member={member} size={24} bordered={false} />
      ) : (
        memberLabel && <Text style={[typography.labelLg, styles.member, styles.strong]}>{memberLabel}</Text>
      )}
      <Text style={[typography.labelLg, typography.tabular, styles.quiet]}>
        {`· ${t(countdown.key, countdown.values)}`}
      </Text>
    </View>
  );
}

function HeroChip({ icon, label }: { icon: string; label: string }) {
  const { radius, typography } = useTheme().theme;
  return (
    <View style={[styles.chip, { borderRadius: radius.full }]}>
      <DecorativeIcon name={icon} size={14} color={WHITE} appearance="glyph" />
      <Text style={[typography.labelMd, styles.strong]}>{label}</Text>
    </View>
  );
}

function Actions({
  about,
  slot,
  course,
  membersById,
  medications,
  currentUser,
  onOpenDetails,
  onMarkTaken,
  onSnooze,
  onRemind,
}: NextIntakeProps & { about: string }) {
  const { t } = useAppTranslation('today');
  const { isCompact } = useBreakpoint();
  const member = membersById.get(slot.memberId);
  const details = (
    <IntakeActionButton
      kind="details"
      about={about}
      surface="hero"
      testID="hero-details-btn"
      accessibilityLabel={t('hero.intakeDetailsA11y')}
      onPress={() => onOpenDetails(slot.id)}
    />
  );
  if (canViewerMarkSlot(currentUser, member)) {
    const dependentName = member && isDependentMember(member) ? firstWord(member.name) : null;
    return (
      <View style={[styles.line, styles.wrapping]}>
        <IntakeActionButton
          kind="take"
          about={about}
          surface="hero"
          style={isCompact ? styles.action : styles.wholeLine}
          testID="hero-take-btn"
          label={dependentName ? t('actions.forMember', { name: dependentName }) : t('actions.taken')}
          accessibilityLabel={
            dependentName ? t('actions.markForMemberA11y', { name: dependentName }) : t('actions.taken')
          }
          onPress={() => onMarkTaken(slot.id)}
        />
        <IntakeActionButton
          kind="snooze"
          about={about}
          surface="hero"
          style={styles.action}
          testID="hero-snooze-btn"
          accessibilityLabel={t('actions.snoozeIntakeA11y')}
          onPress={() => onSnooze(slot.id)}
        />
        {details}
      </View>
    );
  }
  return (
    <View style={styles.line}>
      {member && canViewerRemindTarget(currentUser, member, medications) && (
        <IntakeActionButton
          kind="remind"
          about={about}
          surface="hero"
          style={styles.action}
          testID="hero-remind-btn"
          onPress={() =>
            onRemind({ targetMemberName: member.name, medicationName: course.name, slotId: slot.id })
          }
        />
      )}
      {details}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 14 },
  allDone: { gap: 8 },
  upper: { gap: 12 },
  pressed: { opacity: 0.9 },
  ring: { outlineWidth: 2, outlineStyle: 'solid', outlineOffset: 4, outlineColor: WHITE },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrapping: { flexWrap: 'wrap', rowGap: 6 },
  medicine: { gap: 12 },
  texts: { ...restOfRow(80), gap: 2 },
  aboveTime: { flexBasis: '75%' },
  textsBelow: { gap: 2 },
  // As wide as its label at least.
  action: { flexGrow: 1 },
  // Beside the timeline the card is narrower than on a phone.
  wholeLine: { flexBasis: '100%' },
  strong: { color: WHITE },
  quiet: { color: 'rgba(255, 255, 255, 0.86)' },
  member: { flexShrink: 1 },
  atEnd: { marginLeft: 'auto' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    // Any lighter, and its white label falls below a contrast of 4.5.
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
  time: {
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.34)',
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
});
