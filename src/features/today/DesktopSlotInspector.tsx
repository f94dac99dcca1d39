/*
 * Draws nothing, whatever it is given; its props type says which slot, courses, members, medicines
 * and intake handlers a caller has to pass.
 */
import type { CoursesById } from '@/domain/dayProgress';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { IntakeHandlers, MembersById } from './todayTypes';

export interface DesktopSlotInspectorProps extends IntakeHandlers {
  inspectedSlot: IntakeSlot | null;
  medsById: CoursesById;
  membersById: MembersById;
  medications: readonly Course[];
  cabinetMedicines: readonly CabinetMedicine[];
  currentUser: FamilyMember | undefined;
}

/**
 * React renders null as nothing, and none of the props is read.
 */
export function DesktopSlotInspector(_props: DesktopSlotInspectorProps) {
  return null;
}
