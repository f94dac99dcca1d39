import {
  areOtherStrengths,
  doesCourseNameMatchCabinet,
  unmistakableName,
} from '@/domain/cabinet/courseNames';
import { isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { ownersOf } from '@/domain/cabinet/ownership';
import { withPrivacyMark } from '@/domain/cabinet/privateShopping';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import type { CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import { resolveFamilySettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';

export interface AutoShoppingResult {
  cabinets: CabinetMedicine[];
  shoppingItems: ShoppingItem[];
  /** The medicine's name, when it was put on the list. */
  autoAddedName: string | null;
}

/**
 * Puts a medicine that an intake has just drawn on onto the shopping list.
 *
 * 1. Only when the family wants that, and the medicine runs low.
 * 2. Once: not while it is marked as listed, or an entry for it waits to be put away. One that had enough before this
 *    intake runs low anew, whatever has left the mark there.
 * 3. A private medicine's entry is private too, and stays on this device. The medicine goes unmarked: the mark alone
 *    would keep the owner's other devices from listing it.
 *
 * The snapshot holds the courses as after the intake and the medicines as before it, `cabinets` those as after it.
 */
export function maybeAutoAddLowStockToShopping(
  snapshot: AppSnapshot,
  cabinets: CabinetMedicine[],
  cabinetMedicineId: string | null | undefined,
): AutoShoppingResult {
  const { shoppingItems, medications, members } = snapshot;
  const unchanged = { cabinets, shoppingItems, autoAddedName: null };
  const settings = resolveFamilySettings(snapshot.familySettings);
  if (!settings.autoAddLowStockToShopping || !cabinetMedicineId) return unchanged;

  const medicine = cabinets.find(({ id, isArchived }) => id === cabinetMedicineId && !isArchived);
  if (!medicine) return unchanged;
  const isLow = (version: CabinetMedicine) =>
    isCabinetMedicineLowStock(version, medications, settings, members).isLow;
  const former = snapshot.cabinetMedicines.find(({ id }) => id === medicine.id) ?? medicine;
  const isListed =
    (medicine.inShoppingList && isLow(former)) ||
    shoppingItems.some((item) => !item.isTransferred && isEntryFor(item, medicine, cabinets));
  if (isListed || !isLow(medicine)) return unchanged;

  const entry: ShoppingItem = {
    id: firstFreeId(medicine, shoppingItems),
    name: unmistakableName(medicine, cabinets),
    form: medicine.form,
    packCount: 1,
    packSize: medicine.packSize || USUAL_PACK_SIZE,
    memberIds: ownersOf(medicine),
    reason: 'RUNNING_LOW',
    isPurchased: false,
    isTransferred: false,
    cabinetMedicineId: medicine.id,
  };
  const inShoppingList = medicine.visibility !== 'PRIVATE';
  return {
    cabinets: cabinets.map((other) => (other === medicine ? { ...medicine, inShoppingList } : other)),
    shoppingItems: [...shoppingItems, withPrivacyMark(entry, snapshot)],
    autoAddedName: medicine.name,
  };
}

/**
 * Gives the medicines once an entry is deleted. It must not come back with the next intake, so a medicine that runs low
 * stays marked as listed until it is restocked. One that does not, as after an undo, may be listed when it does, and so
 * may another strength of the same name.
 */
export function medicinesAfterDeleting(item: ShoppingItem, snapshot: AppSnapshot): CabinetMedicine[] {
  const { cabinetMedicines, medications, members } = snapshot;
  if (item.isTransferred) return cabinetMedicines;
  const settings = resolveFamilySettings(snapshot.familySettings);
  const isRefused = (medicine: CabinetMedicine) =>
    settings.autoAddLowStockToShopping &&
    isCabinetMedicineLowStock(medicine, medications, settings, members).isLow;
  return changeEach(cabinetMedicines, (medicine) =>
    isEntryFor(item, medicine, cabinetMedicines)
      ? changeRecord(medicine, { inShoppingList: isRefused(medicine) })
      : medicine,
  );
}

/** Two people who draw on the medicine before they hear of each other make the same entry. */
function firstFreeId({ id }: CabinetMedicine, items: readonly ShoppingItem[]): string {
  const taken = new Set(items.map((item) => item.id));
  let count = 1;
  while (taken.has(`shop_${id}_${count}`)) count += 1;
  return `shop_${id}_${count}`;
}

/**
 * An entry of its name is one for the medicine, unless it is for a namesake that cannot stand in for it: one in another
 * form or of another strength, or a private one for a shared one and the reverse. Entries typed by hand know neither.
 */
function isEntryFor(
  item: ShoppingItem,
  medicine: CabinetMedicine,
  medicines: readonly CabinetMedicine[],
): boolean {
  if (item.cabinetMedicineId === medicine.id) return true;
  const own = medicines.find(({ id }) => id === item.cabinetMedicineId);
  const isAlike =
    item.form === medicine.form &&
    (item.visibility === 'PRIVATE') === (medicine.visibility === 'PRIVATE') &&
    !areOtherStrengths(own?.strengthText, medicine.strengthText);
  return doesCourseNameMatchCabinet(item.name, medicine) && (!item.cabinetMedicineId || isAlike);
}
