import { isDoseOfDay } from '@/domain/members/familyCare';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';

/** The family as the viewer looks at it today. */
export interface FamilyView {
  viewer: FamilyMember | undefined;
  today: string;
  /** "HH:mm". */
  now: string;
  /** Everyone who is not archived, in the family's order. */
  members: readonly FamilyMember[];
  courses: readonly Course[];
  coursesById: ReadonlyMap<string, Course>;
  /** The same intakes as the family's summary counts. */
  slotsToday: readonly IntakeSlot[];
  careEvents: readonly CareEvent[];
  weightRecords: readonly WeightRecord[];
}

export function viewFamily(
  snapshot: AppSnapshot,
  viewer: FamilyMember | undefined,
  today: string,
  now: string,
): FamilyView {
  const { members, medications, intakeSlots, careEvents, weightRecords } = snapshot;
  return {
    viewer,
    today,
    now,
    members: members.filter((member) => !member.isArchived),
    courses: medications,
    coursesById: new Map(medications.map((course) => [course.id, course])),
    slotsToday: intakeSlots.filter((slot) => isDoseOfDay(slot, today)),
    careEvents,
    weightRecords,
  };
}

export interface FamilySections {
  adults: FamilyMember[];
  children: FamilyMember[];
  pets: FamilyMember[];
}

export function groupMembers(members: readonly FamilyMember[]): FamilySections {
  const sections: FamilySections = { adults: [], children: [], pets: [] };
  for (const member of members) {
    if (member.role === 'PET_NO_DEVICE') sections.pets.push(member);
    else if (member.role === 'CHILD_NO_DEVICE') sections.children.push(member);
    else sections.adults.push(member);
  }
  return sections;
}
