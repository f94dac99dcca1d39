import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { evaluatePrnAvailability } from '@/domain/intakes/asNeeded';
import type { CoursesById } from '@/domain/intakes/dayProgress';
import { canViewerRemindTarget } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { FamilyEmptyState } from '@/shell/sync/FamilyEmptyState';
import type { TakenAnimation } from '@/store/storeState';
import type { DaySections, IntakeHandlers, MembersById } from '../todayTypes';
import { CareEventCard } from './CareEventCard';
import { offscreenRest } from './offscreenRest';
import { PrnCourseCard } from './PrnCourseCard';
import { findPrnIntakes } from './prnIntakes';
import { AddLink, TimelineSection } from './TimelineSection';
import { TimelineSlotCard } from './TimelineSlotCard';
import { useGradualCount } from './useGradualCount';

export interface TodayTimelineColumnProps extends Omit<IntakeHandlers, 'onOpenDetails'> {
  daySlots: readonly IntakeSlot[];
  /** Changes with the day and with whose day it is. */
  dayKey: string;
  grouped: DaySections;
  prnCourses: readonly Course[];
  dayCareEvents: readonly CareEvent[];
  /** At least those of `prnDateIso` and of the day before. */
  allIntakeSlots: readonly IntakeSlot[];
  medications: readonly Course[];
  cabinetMedicines: readonly CabinetMedicine[];
  medsById: CoursesById;
  membersById: MembersById;
  currentUser: FamilyMember | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
  /** The day to which an as-needed intake taken now belongs. */
  prnDateIso: string;
  today: string;
  nowTime: string;
  isExpanded: boolean;
  inspectedSlotId: string | null;
  lastTakenAnimation: TakenAnimation | null;
  onSelectSlot: (slotId: string) => void;
  onLogPrn: (courseId: string) => void;
  onToggleCareEventDone: (eventId: string) => void;
  onOpenCareEvent: (eventId: string) => void;
  onAddCareEvent: () => void;
  onAddCourse: () => void;
}

/** The day from morning to evening, then its care events and what can be taken when needed. */
export function TodayTimelineColumn(props: TodayTimelineColumnProps) {
  const { daySlots, grouped, prnCourses, dayCareEvents, dayKey, onAddCareEvent } = props;
  const { t } = useAppTranslation('today');
  const drawnCount = useGradualCount(daySlots.length, dayKey);
  if (daySlots.length + prnCourses.length + dayCareEvents.length === 0) {
    return (
      <FamilyEmptyState
        icon="nav-home"
        title={t('timeline.empty.title')}
        description={t('timeline.empty.description')}
        actionLabel={t('timeline.empty.action')}
        onAction={props.onAddCourse}
      />
    );
  }
  const slotSection = (name: keyof DaySections, before: number) => (
    <TimelineSection
      title={t(`timeline.sections.${name}`)}
      count={grouped[name].length}
      muted={name === 'morning'}
    >
      <SlotCards {...props} slots={grouped[name].slice(0, Math.max(0, drawnCount - before))} />
    </TimelineSection>
  );
  const untilNoon = grouped.morning.length;
  return (
    <View style={styles.sections}>
      {slotSection('morning', 0)}
      {slotSection('afternoon', untilNoon)}
      {slotSection('evening', untilNoon + grouped.afternoon.length)}
      <TimelineSection
        title={t('timeline.sections.careEvents')}
        count={dayCareEvents.length}
        atEnd={<AddLink onPress={onAddCareEvent} />}
      >
        <CareEventCards {...props} />
      </TimelineSection>
      {prnCourses.length > 0 && (
        <TimelineSection title={t('timeline.sections.prn')}>
          <PrnCourseCards {...props} />
        </TimelineSection>
      )}
    </View>
  );
}

function SlotCards({
  slots,
  medications,
  medsById,
  membersById,
  currentUser,
  cabinetMedicines,
  today,
  memberNameDisplayMode,
  isExpanded,
  inspectedSlotId,
  lastTakenAnimation,
  onSelectSlot,
  onMarkTaken,
  onSnooze,
  onSkip,
  onUndo,
  onRemind,
}: TodayTimelineColumnProps & { slots: readonly IntakeSlot[] }) {
  return slots.map((slot) => {
    const course = medsById.get(slot.medicationId);
    const member = membersById.get(slot.memberId);
    return (
      course && (
        <View key={slot.id} style={offscreenRest}>
          <TimelineSlotCard
            slot={slot}
            course={course}
            member={member}
            currentUser={currentUser}
            medicine={findLinkedCabinetMedicine(cabinetMedicines, course)}
            today={today}
            memberNameDisplayMode={memberNameDisplayMode}
            canRemind={canViewerRemindTarget(currentUser, member, medications)}
            highlighted={isExpanded && slot.id === inspectedSlotId}
            takenAnimationNonce={
              lastTakenAnimation?.slotId === slot.id ? lastTakenAnimation.nonce : undefined
            }
            onSelectSlot={onSelectSlot}
            onMarkTaken={onMarkTaken}
            onSnooze={onSnooze}
            onSkip={onSkip}
            onUndo={onUndo}
            onRemind={onRemind}
          />
        </View>
      )
    );
  });
}

function CareEventCards(props: TodayTimelineColumnProps) {
  return props.dayCareEvents.map((event) => (
    <CareEventCard
      key={event.id}
      event={event}
      member={props.membersById.get(event.memberId)}
      currentUser={props.currentUser}
      memberNameDisplayMode={props.memberNameDisplayMode}
      today={props.today}
      onOpen={props.onOpenCareEvent}
      onToggleDone={props.onToggleCareEventDone}
    />
  ));
}

function PrnCourseCards({
  prnCourses,
  allIntakeSlots,
  prnDateIso,
  medications,
  membersById,
  currentUser,
  memberNameDisplayMode,
  nowTime,
  onLogPrn,
  onRemind,
}: TodayTimelineColumnProps) {
  const { ofDay, ofDayBefore } = findPrnIntakes(allIntakeSlots, prnDateIso);
  return prnCourses.map((course) => {
    const member = membersById.get(course.memberId);
    return (
      <PrnCourseCard
        key={course.id}
        course={course}
        member={member}
        currentUser={currentUser}
        memberNameDisplayMode={memberNameDisplayMode}
        canRemind={canViewerRemindTarget(currentUser, member, medications)}
        {...evaluatePrnAvailability(course, ofDay, nowTime, ofDayBefore)}
        onLogPrn={onLogPrn}
        onRemind={onRemind}
      />
    );
  });
}

const styles = StyleSheet.create({ sections: { gap: 18 } });
