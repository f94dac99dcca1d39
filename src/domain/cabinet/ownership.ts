import type { CabinetMedicine } from '../records/cabinet';
import { trimmed } from '../records/storedTexts';

/** Gives the members whose medicine it is, the first one first. */
export function ownersOf({ ownerMemberIds }: CabinetMedicine): string[] {
  return Array.isArray(ownerMemberIds) ? ownerMemberIds : [];
}

/** Gives the one member that a medicine serves, when it is kept for one. */
export function getExclusiveOwnerId(medicine: CabinetMedicine | null | undefined): string | null {
  if (!medicine) return null;
  const privateOwner = trimmed(medicine.privateOwnerMemberId) || null;
  if (medicine.exclusiveToOwner) return trimmed(ownersOf(medicine)[0]) || privateOwner;
  return medicine.visibility === 'PRIVATE' ? privateOwner : null;
}

/** Tells whether a course of the member may draw from the medicine. */
export function canMemberUseCabinetMedicine(
  medicine: CabinetMedicine,
  memberId: string | null | undefined,
): boolean {
  if (!memberId) return !medicine.exclusiveToOwner && medicine.visibility !== 'PRIVATE';
  const ownerId = getExclusiveOwnerId(medicine);
  return ownerId === null || ownerId === memberId;
}
