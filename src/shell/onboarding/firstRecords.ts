import { todayIso } from '@/core/dates';
import { doesCourseNameMatchCabinet } from '@/domain/cabinet/courseNames';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { firstLetters } from '@/domain/members/names';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { folded } from '@/domain/records/storedTexts';
import type { NewCourse } from '@/store/storeState';

// What the answers become in the family. Names arrive trimmed and not empty.

export function renamedOwner(owner: FamilyMember, name: string): FamilyMember {
  return { ...owner, name, initials: firstLetters(name) };
}

/** Nobody has said yet whether it is a person or a pet; that is changed in the profile. */
export function firstMember(name: string): Omit<FamilyMember, 'id'> {
  return {
    name,
    role: 'ADULT_NO_DEVICE',
    hasOwnDevice: false,
    contact: '',
    initials: [...name].slice(0, 2).join('').toUpperCase(),
    isCurrentUser: false,
    isArchived: false,
    avatarBase64: null,
  };
}

export interface DailyMedication {
  name: string;
  memberId: string;
  time: string;
}

/** One tablet a day from a full pack. */
export function firstCourse({ name, memberId, time }: DailyMedication): NewCourse {
  return {
    name,
    memberId,
    form: 'TABLET',
    doseAmount: 1,
    doseUnit: 'TABLET',
    unitsPerIntake: 1,
    mealRelation: 'ANYTIME',
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: [time] },
    startDateIso: todayIso(),
    remainingUnits: USUAL_PACK_SIZE,
    packSize: USUAL_PACK_SIZE,
    dailyConsumption: null,
    status: 'ACTIVE',
    inShoppingList: false,
    replenishedToday: false,
    cabinetMedicineId: null,
  };
}

// Whoever left half way and begins again, or presses again after a failed save, means the record that is there.

export function findMemberNamed(members: readonly FamilyMember[], name: string): FamilyMember | undefined {
  return members.find(
    (member) => !member.isCurrentUser && !member.isArchived && folded(member.name) === folded(name),
  );
}

export function isTakenDaily(courses: readonly Course[], { name, memberId, time }: DailyMedication): boolean {
  return courses.some(
    (course) =>
      course.status === 'ACTIVE' &&
      course.memberId === memberId &&
      doesCourseNameMatchCabinet(course.name, { name }) &&
      course.schedule.kind === 'DAILY' &&
      course.schedule.times.includes(time),
  );
}
