import { doesCourseNameMatchCabinet } from '@/domain/cabinet/courseNames';
import { getExclusiveOwnerId } from '@/domain/cabinet/ownership';
import {
  canViewerMarkSlot,
  canViewerSeeCabinetMedicine,
  getEffectiveMemberVisibility,
  isDependentMember,
} from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { RecordVisibility } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { isSameName } from './sameMedicine';
import type { WizardForm } from './wizardForm';

/** What the form depends on in the family. */
export interface WizardFamily {
  /** Whoever uses the app. */
  viewer: FamilyMember | undefined;
  activeMembers: readonly FamilyMember[];
  cabinetMedicines: readonly CabinetMedicine[];
  defaultCoursePrivacy: RecordVisibility | undefined;
}

export function selectedMemberOf(
  { memberId }: Pick<WizardForm, 'memberId'>,
  { activeMembers, viewer }: WizardFamily,
): FamilyMember | undefined {
  return activeMembers.find(({ id }) => id === memberId) ?? viewer;
}

/** Whoever has a device of his own enters his courses himself. */
export function mayEnterFor(memberId: string, { activeMembers, viewer }: WizardFamily): boolean {
  return canViewerMarkSlot(
    viewer,
    activeMembers.find(({ id }) => id === memberId),
  );
}

/**
 * Only a course for oneself can be private, and not even that in the care of others. It is when the user wants so, or
 * types the name of a medicine that only he sees; then he can still choose to show it.
 */
export function isPrivateCourse(form: WizardForm, family: WizardFamily): boolean {
  const member = selectedMemberOf(form, family);
  if (!member || member.id !== family.viewer?.id || isDependentMember(member)) return false;
  const hidden = form.cabinetMedicineId ? undefined : findHiddenNamesake(form, family);
  return form.courseVisibility === 'PRIVATE' || (hidden !== undefined && hidden.id !== form.shownMedicineId);
}

/** In whatever form and strength, used up or put away: that he takes it is what nobody is to know. */
export function findHiddenNamesake(
  { name }: Pick<WizardForm, 'name'>,
  { viewer, cabinetMedicines }: WizardFamily,
): CabinetMedicine | undefined {
  return cabinetMedicines.find(
    (medicine) =>
      medicine.visibility === 'PRIVATE' &&
      canViewerSeeCabinetMedicine(viewer, medicine) &&
      (isSameName(name, medicine.name) || doesCourseNameMatchCabinet(name, medicine)),
  );
}

export function isViewerInPrivateMode({ viewer }: WizardFamily): boolean {
  return viewer !== undefined && getEffectiveMemberVisibility(viewer) === 'PRIVATE';
}

/**
 * How a course for oneself starts: in private mode always private; else as private as its medicine or, without one, as
 * the family's courses usually are.
 */
export function usualVisibility(family: WizardFamily, medicine?: CabinetMedicine): RecordVisibility {
  const usual = medicine ? medicine.visibility : family.defaultCoursePrivacy;
  return usual === 'PRIVATE' || isViewerInPrivateMode(family) ? 'PRIVATE' : 'SHARED';
}

export function findMedicine(
  { cabinetMedicines }: WizardFamily,
  id: string | null | undefined,
): CabinetMedicine | undefined {
  return id ? cabinetMedicines.find((medicine) => medicine.id === id) : undefined;
}

/** Finds the one member whose medicine it is, if it is one member's. */
export function findItemOwner(
  medicine: CabinetMedicine | undefined,
  { activeMembers }: WizardFamily,
): FamilyMember | undefined {
  const exclusive = medicine?.exclusiveToOwner
    ? activeMembers.find(({ id }) => id === getExclusiveOwnerId(medicine))
    : undefined;
  const owners = medicine?.ownerMemberIds ?? [];
  return exclusive ?? (owners.length === 1 ? activeMembers.find(({ id }) => id === owners[0]) : undefined);
}
