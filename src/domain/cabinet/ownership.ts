import type { CabinetMedicine } from '../records/cabinet';

/** Gives the one member that a medicine serves, when it is kept for one. */
export function getExclusiveOwnerId(medicine: CabinetMedicine | null | undefined): string | null {
  if (!medicine) return null;
  const privateOwner = medicine.privateOwnerMemberId?.trim() || null;
  if (medicine.exclusiveToOwner) return medicine.ownerMemberIds?.[0]?.trim() || privateOwner;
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
