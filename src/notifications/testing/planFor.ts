import { localDateTimeToEpochMs, nowTimeHHmm, todayIso } from '@/core/dates';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { aCourse, aMember, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { computeReminderPlan, type ReminderPlanInput } from '../reminderPlan';
import type { ReminderAlarm } from '../types';

/** What a test's plan is about; everything else is as in the small family. */
export interface PlannedFamily {
  now?: string;
  settings?: Partial<ReminderSettings>;
  members?: FamilyMember[];
  courses?: Course[];
  slots?: IntakeSlot[];
  events?: CareEvent[];
  maxPending?: number;
}

export const planFor = (family: PlannedFamily) => computeReminderPlan(planInputFor(family));

export function planInputFor({
  now = '07:00',
  settings,
  members = [aMember()],
  courses = [aCourse()],
  slots = [],
  events,
  maxPending,
}: PlannedFamily): ReminderPlanInput {
  return {
    currentUser: members[0],
    membersById: new Map(members.map((member) => [member.id, member])),
    medicationsById: new Map(courses.map((course) => [course.id, course])),
    intakeSlots: slots,
    careEvents: events,
    settings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
    nowMillis: localDateTimeToEpochMs(FIRST_DAY, now),
    maxPending,
  };
}

/** "3 08:00 primary": the day of March, the time and the kind; a silent one ends in "-". */
export function outlineAlarms(alarms: readonly ReminderAlarm[]): string[] {
  return alarms.map(({ triggerAtMillis, alarmKind, isSilent }) => {
    const day = Number(todayIso(triggerAtMillis).slice(-2));
    return `${day} ${nowTimeHHmm(triggerAtMillis)} ${alarmKind}${isSilent ? ' -' : ''}`;
  });
}

export function aCareEvent(overrides: Partial<CareEvent> = {}): CareEvent {
  return {
    id: 'care_x7p4w2n8',
    type: 'VET_VISIT',
    title: 'Check-up',
    memberId: 'member_anna',
    responsibleId: 'member_anna',
    dateIso: FIRST_DAY,
    timeIso: '12:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 0,
    ...overrides,
  };
}
