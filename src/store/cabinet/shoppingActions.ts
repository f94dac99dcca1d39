import { roundToDecimals } from '@/core/numbers';
import { appendWholePacksToMedicine, isWholePackMedicine } from '@/domain/cabinet/packs';
import { isPrivateShoppingItem, withPrivacyMark } from '@/domain/cabinet/privateShopping';
import { doStockUnitsAgree } from '@/domain/cabinet/stockUnit';
import { getDefaultUnitForForm } from '@/domain/intakes/doseRules';
import type { CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import { changeEach } from '@/domain/records/change';
import { settled } from '../inBackground';
import { newPackId, newRecordId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import { canStoreViewerEditCabinet, mutationOf, resolveStoreViewer, storeText } from '../storeHelpers';
import type { ShoppingActions } from '../storeState';
import { medicinesAfterDeleting } from './autoShopping';
import { withNewBatch, withStockOf } from './cabinetChanges';

/** The list is everyone's, but for its private entries. Only what goes from it into the cabinet needs a right. */
export function createShoppingActions({ get, persistAndQueue }: StoreContext): ShoppingActions {
  return {
    async addShoppingItem(input) {
      const { snapshot, showToast } = get();
      const item = withPrivacyMark({ ...input, id: newRecordId('shop') }, snapshot);
      const next = { ...snapshot, shoppingItems: [...snapshot.shoppingItems, item] };

      const isCurrent = await persistAndQueue(next, mutationOf('shopping_item', item.id, 'CREATE'));
      if (isCurrent) showToast(storeText('cabinet.addedToShopping'));
    },

    async toggleShoppingPurchased(itemId) {
      const { snapshot } = get();
      const shoppingItems = changeEach(snapshot.shoppingItems, (item) =>
        item.id === itemId ? { ...item, isPurchased: !item.isPurchased } : item,
      );
      await persistAndQueue({ ...snapshot, shoppingItems }, mutationOf('shopping_item', itemId, 'UPDATE'));
    },

    async transferShoppingToCabinet(itemId) {
      const { snapshot, showToast, unlockAchievement } = get();
      const item = snapshot.shoppingItems.find(({ id }) => id === itemId);
      if (!item || item.isTransferred) return;
      const linked = snapshot.cabinetMedicines.find(({ id }) => id === item.cabinetMedicineId);
      const ownerId = isPrivateShoppingItem(item, snapshot) ? resolveStoreViewer(get())?.id : undefined;
      const medicine = linked ? restock(linked, item) : medicineFrom(item, ownerId);
      if (!canStoreViewerEditCabinet(get(), medicine)) {
        showToast(storeText('cabinet.noPermRestock'));
        return;
      }

      const units = unitsOf(item);
      // A course that draws on another medicine goes on doing so.
      const medications = changeEach(snapshot.medications, (course) =>
        course.id === item.medicationId && !course.cabinetMedicineId && doStockUnitsAgree(course, medicine)
          ? { ...course, cabinetMedicineId: medicine.id }
          : course,
      );
      const shoppingItems = snapshot.shoppingItems.map((other) =>
        other === item ? { ...item, isPurchased: true, isTransferred: true } : other,
      );
      const next = withStockOf({ ...snapshot, medications, shoppingItems }, medicine);

      const mutation = mutationOf('shopping_item', itemId, 'TRANSFER', { cabinetMedicineId: medicine.id });
      const isCurrent = await persistAndQueue(next, mutation);
      if (!isCurrent) return;
      showToast(storeText('cabinet.transferredToCabinet', { name: item.name, units }));
      await settled(() => unlockAchievement('cabinet_assembled'));
    },

    async deleteShoppingItem(itemId) {
      const { snapshot } = get();
      const item = snapshot.shoppingItems.find(({ id }) => id === itemId);
      const next = {
        ...snapshot,
        shoppingItems: snapshot.shoppingItems.filter((other) => other !== item),
        ...(item && { cabinetMedicines: medicinesAfterDeleting(item, snapshot) }),
      };
      await persistAndQueue(next, mutationOf('shopping_item', itemId, 'DELETE'));
    },
  };
}

function packSizeOf({ packSize }: ShoppingItem): number {
  return Math.max(1, packSize || 1);
}

function packCountOf({ packCount }: ShoppingItem): number {
  return Math.max(1, packCount || 1);
}

function unitsOf(item: ShoppingItem): number {
  return roundToDecimals(packSizeOf(item) * packCountOf(item), 2);
}

/** A medicine counted in whole packs gets packs of its own size, any other a batch. */
function restock(medicine: CabinetMedicine, item: ShoppingItem): CabinetMedicine {
  if (!isWholePackMedicine(medicine)) return withNewBatch(medicine, batchFrom(item));
  return appendWholePacksToMedicine(medicine, packCountOf(item), {
    packSize: medicine.packSize || packSizeOf(item),
    idFactory: newPackId,
  });
}

/** What was bought privately is kept privately. */
function medicineFrom(item: ShoppingItem, privateOwnerMemberId: string | undefined): CabinetMedicine {
  return {
    id: newRecordId('cab'),
    name: item.name,
    form: item.form,
    defaultDoseAmount: 1,
    defaultDoseUnit: getDefaultUnitForForm(item.form),
    remainingUnits: unitsOf(item),
    packSize: packSizeOf(item),
    batches: [{ ...batchFrom(item), id: newRecordId('batch') }],
    ...(item.memberIds?.length > 0 && { ownerMemberIds: item.memberIds }),
    ...(privateOwnerMemberId && { visibility: 'PRIVATE', privateOwnerMemberId }),
    inShoppingList: false,
    replenishedToday: true,
    isArchived: false,
  };
}

function batchFrom(item: ShoppingItem) {
  return {
    batchNumber: null,
    expiryDateIso: null,
    openedDateIso: null,
    shelfLifeAfterOpeningDays: null,
    remainingUnits: unitsOf(item),
    packSize: packSizeOf(item),
  };
}
