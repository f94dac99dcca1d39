import { reconcileCabinetActiveConsumers } from '@/domain/cabinet/links';
import { syncBatchesToRemaining } from '@/domain/cabinet/stock';
import { countingAlone } from '@/domain/cabinet/stockUnit';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeEach } from '@/domain/records/change';
import { trimmed } from '@/domain/records/storedTexts';
import { inBackground, settled } from '../inBackground';
import { newRecordId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import {
  accessTokenOf,
  canStoreViewerEditCabinet,
  mutationOf,
  resolveStoreViewer,
  storeText,
} from '../storeHelpers';
import type { CabinetActions } from '../storeState';
import { alignCourses, alignShoppingItems, withMedicine } from './cabinetChanges';
import { createCabinetStockActions } from './cabinetStockActions';

const SERVER_PHOTO_PATH = '/v1/medicines/photos/';

export function createCabinetActions(store: StoreContext): CabinetActions {
  const { get, server, persistAndQueue } = store;

  function deleteServerPhoto({ photoUrl }: CabinetMedicine) {
    const address = trimmed(photoUrl);
    const photoId = address.startsWith(SERVER_PHOTO_PATH) && address.slice(SERVER_PHOTO_PATH.length).trim();
    const accessToken = accessTokenOf(get());
    if (photoId && accessToken) inBackground(() => server.deleteMedicinePhoto(accessToken, photoId));
  }

  return {
    ...createCabinetStockActions(store),

    async upsertCabinetMedicine(input) {
      const { snapshot, showToast, unlockAchievement } = get();
      const entered: CabinetMedicine = { ...input, id: input.id || newRecordId('cab') };
      const former = snapshot.cabinetMedicines.find(({ id }) => id === entered.id);
      const mayEdit =
        canStoreViewerEditCabinet(get(), entered) && (!former || canStoreViewerEditCabinet(get(), former));
      if (!mayEdit) {
        showToast(storeText('cabinet.noPermEditCabinet'));
        return '';
      }

      const activeConsumers = entered.activeConsumers ?? former?.activeConsumers;
      const medicine = syncBatchesToRemaining({ ...entered, ...(activeConsumers && { activeConsumers }) });
      const medications = alignCourses(snapshot, medicine, former);
      const shoppingItems = alignShoppingItems(snapshot.shoppingItems, medicine);
      const cabinetMedicines = reconcileCabinetActiveConsumers(
        withMedicine(snapshot.cabinetMedicines, medicine),
        medications,
        resolveStoreViewer(get())?.id,
      );

      const isCurrent = await persistAndQueue(
        { ...snapshot, medications, cabinetMedicines, shoppingItems },
        mutationOf('cabinet_medicine', medicine.id, former ? 'UPDATE' : 'CREATE'),
      );
      if (!isCurrent) return '';
      const { name } = medicine;
      showToast(former ? storeText('cabinet.medicineUpdated') : storeText('cabinet.medicineAdded', { name }));
      await settled(() => unlockAchievement('cabinet_assembled'));
      return medicine.id;
    },

    async deleteCabinetMedicine(medicineId) {
      const { snapshot, showToast } = get();
      const medicine = snapshot.cabinetMedicines.find(({ id }) => id === medicineId);
      if (!medicine) return;
      if (!canStoreViewerEditCabinet(get(), medicine)) {
        showToast(storeText('cabinet.noPermDeleteMedicine'));
        return;
      }

      const next = {
        ...snapshot,
        cabinetMedicines: snapshot.cabinetMedicines.filter((other) => other !== medicine),
        medications: changeEach(snapshot.medications, (course) =>
          course.cabinetMedicineId === medicineId ? countingAlone(course, medicine) : course,
        ),
        shoppingItems: snapshot.shoppingItems.filter(
          (item) =>
            item.cabinetMedicineId !== medicineId ||
            (item.isTransferred && medicine.visibility !== 'PRIVATE'),
        ),
      };

      const isCurrent = await persistAndQueue(next, mutationOf('cabinet_medicine', medicineId, 'DELETE'));
      if (!isCurrent) return;
      deleteServerPhoto(medicine);
      showToast(storeText('cabinet.medicineDeleted', { name: medicine.name }));
    },
  };
}
