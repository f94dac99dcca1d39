import { isCoursePrivateToOwner } from '../members/access';
import type { ShoppingItem } from '../records/cabinet';
import { changeRecord } from '../records/change';
import type { AppSnapshot } from '../records/snapshot';

/*
 * The shopping list is the family's, and the private vault has no place for one. An entry for something private
 * therefore goes into neither half: it stays on the device of its owner.
 */

type Family = Pick<AppSnapshot, 'cabinetMedicines' | 'medications' | 'members'>;

/** Tells whether the entry names a private medicine or course, or did so when it was last marked. */
export function isPrivateShoppingItem(item: ShoppingItem, family: Family): boolean {
  if (item.visibility === 'PRIVATE') return true;
  const medicine = family.cabinetMedicines.find(({ id }) => id === item.cabinetMedicineId);
  if (medicine?.visibility === 'PRIVATE') return true;
  const course = family.medications.find(({ id }) => id === item.medicationId);
  const member = family.members.find(({ id }) => id === course?.memberId);
  return course !== undefined && isCoursePrivateToOwner(course, member);
}

/** Marks a private entry as such, so that it stays private when its medicine or course is gone. */
export function withPrivacyMark(item: ShoppingItem, family: Family): ShoppingItem {
  return isPrivateShoppingItem(item, family) ? changeRecord(item, { visibility: 'PRIVATE' }) : item;
}

/** Carries this device's private entries over into a family that came from the server, which has none of them. */
export function withPrivateShoppingOf(device: AppSnapshot, received: AppSnapshot): AppSnapshot {
  const own = device.shoppingItems
    .map((item) => withPrivacyMark(item, device))
    .filter(({ visibility }) => visibility === 'PRIVATE');
  if (own.length === 0) return received;
  const others = received.shoppingItems.filter((item) => !own.some(({ id }) => id === item.id));
  return { ...received, shoppingItems: [...others, ...own] };
}
