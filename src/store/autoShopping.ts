import { isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { ownersOf } from '@/domain/cabinet/ownership';
import { USUAL_PACK_SIZE } from '@/domain/doseRules';
import type { CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import { resolveFamilySettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { folded } from '@/domain/storedTexts';
import { newRecordId } from './recordIds';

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
 * 2. Once: not while it is marked as listed, or an entry for it or of its name waits to be put away.
 *
 * The snapshot holds the courses as after the intake, `cabinets` the medicines.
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
  if (!medicine || medicine.inShoppingList) return unchanged;
  const name = folded(medicine.name);
  const isListed = shoppingItems.some(
    (item) => !item.isTransferred && (item.cabinetMedicineId === medicine.id || folded(item.name) === name),
  );
  if (isListed || !isCabinetMedicineLowStock(medicine, medications, settings, members).isLow)
    return unchanged;

  const entry: ShoppingItem = {
    id: newRecordId('shop'),
    name: medicine.name,
    form: medicine.form,
    packCount: 1,
    packSize: medicine.packSize || USUAL_PACK_SIZE,
    memberIds: ownersOf(medicine),
    reason: 'RUNNING_LOW',
    isPurchased: false,
    isTransferred: false,
    cabinetMedicineId: medicine.id,
  };
  return {
    cabinets: cabinets.map((other) => (other === medicine ? { ...medicine, inShoppingList: true } : other)),
    shoppingItems: [...shoppingItems, entry],
    autoAddedName: medicine.name,
  };
}
