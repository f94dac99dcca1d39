/*
 * Draws nothing, whatever it is given; its props type says which members, courses, slots, date and
 * way of showing names a caller has to pass.
 */
import type { CoursesById } from '@/domain/dayProgress';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';

export interface FamilyContextCardProps {
  isExpanded: boolean;
  activeMembers: readonly FamilyMember[];
  currentUser: FamilyMember | undefined;
  medications: readonly Course[];
  medsById: CoursesById;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  selectedDateIso: string;
  memberNameDisplayMode: MemberNameDisplayMode;
}

/**
 * React renders null as nothing, and none of the props is read.
 */
export function FamilyContextCard(_props: FamilyContextCardProps) {
  return null;
}
