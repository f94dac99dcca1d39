import { memo } from 'react';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { resolveMemberAvatarSource, ScheduleItemCard } from '@/design';
import { isWholePackMedicine, summarizeMedicinePacks } from '@/domain/cabinet/packs';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { takenAtOf } from '@/domain/intakes/takenTime';
import { canViewerMarkSlot, isCoursePrivateToOwner, isDependentMember } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { formatDoseLabel, getMealLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import type { IntakeHandlers } from '../todayTypes';

export interface TimelineSlotCardProps extends Omit<IntakeHandlers, 'onOpenDetails'> {
  slot: IntakeSlot;
  course: Course;
  member: FamilyMember | undefined;
  currentUser: FamilyMember | undefined;
  /** What its course draws on. */
  medicine: CabinetMedicine | undefined;
  today: string;
  memberNameDisplayMode: MemberNameDisplayMode;
  /** Its member marks his intakes himself and can be reminded. */
  canRemind: boolean;
  highlighted: boolean;
  /** Set for the intake that has just been marked. */
  takenAnimationNonce: number | undefined;
  onSelectSlot: (slotId: string) => void;
}

/** Kept by `memo`: the compiler keeps a list as a whole, and one mark changes one intake of a hundred. */
export const TimelineSlotCard = memo(function TimelineSlotCard({
  slot,
  course,
  member,
  currentUser,
  medicine,
  today,
  memberNameDisplayMode,
  canRemind,
  highlighted,
  takenAnimationNonce,
  onSelectSlot,
  onMarkTaken,
  onSnooze,
  onSkip,
  onUndo,
  onRemind,
}: TimelineSlotCardProps) {
  const { t, locale } = useAppTranslation('today');
  // It tells which pill of the pack comes next: neither the one that was taken nor that of another day.
  const isNextOfPack = slot.status !== 'TAKEN' && slotDate(slot) === today;
  const packText =
    medicine && isNextOfPack && isWholePackMedicine(medicine)
      ? summarizeMedicinePacks(medicine, locale).todaySlotMetaRu
      : null;
  const endText =
    course.endDateIso &&
    t('intakeDetail.duration.until', { date: formatShortDateLocalized(course.endDateIso, locale) });

  const isPet = member?.role === 'PET_NO_DEVICE';
  const isDependent = member !== undefined && isDependentMember(member);
  const canMark = canViewerMarkSlot(currentUser, member);
  const marks = (act: (slotId: string) => void) => (canMark ? () => act(slot.id) : undefined);

  return (
    <ScheduleItemCard
      testID={`slot-card-${slot.id}`}
      slotId={slot.id}
      status={slot.status}
      takenAtTime={takenAtOf(slot) ?? undefined}
      takenAnimationNonce={takenAnimationNonce}
      timeLabel={slotTime(slot) ?? 'PRN'}
      medicationName={course.name}
      form={course.form}
      doseLabel={formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, locale)}
      mealLabel={getMealLabel(course.mealRelation, locale)}
      courseMeta={[packText, endText].filter(Boolean).join(' · ')}
      memberName={
        member
          ? formatMemberDisplayName(member, memberNameDisplayMode) || member.name
          : t('common.profileFallback')
      }
      memberInitials={member?.initials}
      memberAvatarSource={resolveMemberAvatarSource(member)}
      memberDisplayMode={memberNameDisplayMode}
      isPet={isPet}
      isPrivate={currentUser?.id === slot.memberId && isCoursePrivateToOwner(course, member)}
      dependentLabel={
        isDependent ? t(isPet ? 'timeline.dependentPet' : 'timeline.dependentPerson') : undefined
      }
      markActionLabel={isDependent ? t('actions.forMember', { name: firstWord(member.name) }) : undefined}
      highlighted={highlighted}
      onPress={() => onSelectSlot(slot.id)}
      onMarkTaken={marks(onMarkTaken)}
      onReschedule={marks(onSnooze)}
      onSkip={marks(onSkip)}
      onUndo={marks(onUndo)}
      onRemind={
        member && canRemind && !canMark
          ? () => onRemind({ targetMemberName: member.name, medicationName: course.name, slotId: slot.id })
          : undefined
      }
    />
  );
});
