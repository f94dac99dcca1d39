import type { TextKey } from '@/core/textKeys';
import { mapFormToBackendCatalogForm } from '@/data/server/catalogForm';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { trimmed } from '@/domain/records/storedTexts';
import { newRecordId } from '@/store/recordIds';
import { accessTokenOf, accountKeyFor } from '@/store/storeHelpers';
import type { CabinetMedicineInput, StoreGet } from '@/store/storeState';
import { familyOf } from './editorFamily';
import type { EditorForm } from './editorForm';
import { editedMedicine, newMedicineFromForm } from './medicineFromForm';
import { withCurrentStock } from './seedForm';

/** What saving needs; tests bring their own. */
export interface SavingServices {
  getState: StoreGet;
  server: Pick<KalvioApiClient, 'uploadMedicinePhoto' | 'deleteMedicinePhoto' | 'contributeMedicine'>;
}

export interface Saved {
  /** Said in place of what the store says, which otherwise stays. */
  toast?: TextKey<'cabinet'>;
}

const SERVER_PHOTO_PATH = '/v1/medicines/photos/';
/** Shorter numbers are no GTIN. */
const LEAST_GTIN_LENGTH = 8;
/** Longer compositions are no active ingredient. */
const LONGEST_INN = 120;

export function findMedicine(getState: StoreGet, id: string | undefined): CabinetMedicine | undefined {
  return getState().snapshot.cabinetMedicines.find((medicine) => medicine.id === id);
}

/**
 * Saves what one editor has entered. What could not be written to the disk stands in the cabinet all the same, so a
 * new medicine keeps its id: the next try changes it and adds nothing twice.
 *
 * Null when the store has refused, or the user is another one by now. Rejects when it could not be saved.
 */
export function createMedicineSaver({ getState, server }: SavingServices) {
  const newId = newRecordId('cab');
  let uploaded = { photoBase64: '', photoUrl: '' };

  /** Gives the photo's address on the server. Without one, the photo stays in the record all the same. */
  async function uploadPhoto({
    photoBase64,
    photoUrl,
    photoChanged,
    gtin,
    name,
  }: EditorForm): Promise<string> {
    const accessToken = accessTokenOf(getState());
    if (!accessToken || !photoChanged || !photoBase64.startsWith('data:image/')) return photoUrl;
    if (uploaded.photoBase64 === photoBase64) return uploaded.photoUrl;
    const answer = await server.uploadMedicinePhoto(accessToken, {
      ...(gtin.trim() && { gtin: gtin.trim() }),
      tradeName: name.trim(),
      photoBase64,
    });
    if (!answer.ok || !answer.data.photoUrl) return photoUrl;
    uploaded = { photoBase64, photoUrl: answer.data.photoUrl };
    return uploaded.photoUrl;
  }

  /** Nobody waits for the server: neither matters to the cabinet. */
  function tellServer(medicine: CabinetMedicineInput, former: CabinetMedicine | undefined) {
    const accessToken = accessTokenOf(getState());
    if (!accessToken) return;
    const formerPhoto = trimmed(former?.photoUrl);
    const photoId = formerPhoto.startsWith(SERVER_PHOTO_PATH) && formerPhoto.slice(SERVER_PHOTO_PATH.length);
    if (photoId && formerPhoto !== medicine.photoUrl) void server.deleteMedicinePhoto(accessToken, photoId);
    if ((medicine.gtin ?? '').length >= LEAST_GTIN_LENGTH) {
      void server.contributeMedicine(accessToken, contributionOf(medicine));
    }
  }

  return async function save(form: EditorForm, medicineId: string | undefined): Promise<Saved | null> {
    const account = accountKeyFor(getState());
    const entered = { ...form, photoUrl: await uploadPhoto(form) };
    if (accountKeyFor(getState()) !== account) return null;

    // An intake may have been taken while the photo was on its way.
    const stored = findMedicine(getState, medicineId);
    const family = familyOf(getState());
    const medicine = stored
      ? editedMedicine(withCurrentStock(entered, stored), stored, family)
      : { ...newMedicineFromForm(entered, family), id: newId };
    if (!(await getState().upsertCabinetMedicine(medicine))) return null;
    tellServer(medicine, stored);
    return { toast: stored ? 'edit.toasts.updated' : 'edit.toasts.added' };
  };
}

/** What the server's medicine catalogue learns. Nothing in it says whose medicine it is. */
function contributionOf(medicine: CabinetMedicineInput): Record<string, unknown> {
  const { gtin, name, strengthText, composition, manufacturer, packSize } = medicine;
  return {
    gtin,
    name,
    ...mapFormToBackendCatalogForm(medicine.form),
    ...(strengthText && { dosageText: strengthText }),
    ...(composition && composition.length <= LONGEST_INN && { inn: composition }),
    ...(composition && { composition }),
    ...(manufacturer && { manufacturer }),
    packSize,
  };
}
