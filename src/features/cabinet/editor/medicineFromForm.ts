import { appendWholePacksToMedicine } from '@/domain/cabinet/packs';
import { getUsableBatches, syncBatchesToRemaining } from '@/domain/cabinet/stock';
import { convertDose, getUnitDoseConfigForForm, resolveDoseOnUnitChange } from '@/domain/intakes/doseRules';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import type { CabinetMedicineInput } from '@/store/storeState';
import { canEditSharedCabinet, defaultOwnerId, type EditorFamily, isPrivateOffered } from './editorFamily';
import type { EditorForm } from './editorForm';
import { editLabels, enteredLabels } from './labels';
import { readPackSize, readRemaining } from './typedStock';

type EnteredFields = Omit<CabinetMedicineInput, 'id'>;

/** The first packs are made, and named, before the medicine has an id. */
const UNNAMED_MEDICINE = 'draft_new';

/** Makes the record of a medicine that the cabinet does not have yet. */
export function newMedicineFromForm(form: EditorForm, family: EditorFamily): CabinetMedicineInput {
  const medicine = withoutAbsent(enteredFields(form, undefined, family));
  if (form.packAccountingMode !== 'WHOLE_PACKS') return medicine;
  const { batches, remainingUnits } = appendWholePacksToMedicine(
    { ...medicine, id: UNNAMED_MEDICINE, remainingUnits: 0, batches: [] },
    form.initialPackCount,
    medicine,
  );
  return { ...medicine, batches, remainingUnits };
}

/** Lays the form over the medicine. What the form does not know stays, and so do the courses that draw on it. */
export function editedMedicine(
  form: EditorForm,
  stored: CabinetMedicine,
  family: EditorFamily,
): CabinetMedicine {
  const { activeConsumers: _keptByStore, ...kept } = stored;
  const entered = enteredFields(form, stored, family);
  const edited = withoutAbsent({ ...kept, ...entered, batches: resizedBatches(stored, entered) });
  // Stock that is entered now may bring a used-up batch back, which then has to get the new dates as well.
  return editLabels(syncBatchesToRemaining(edited), form, getUsableBatches(stored).length === 0);
}

function enteredFields(
  form: EditorForm,
  stored: CabinetMedicine | undefined,
  family: EditorFamily,
): EnteredFields {
  const packSize = readPackSize(form.packSizeText);
  const composition = form.composition.trim();
  const ownerId = form.chosenOwnerId ?? (form.exclusiveToOwner ? defaultOwnerId(family) : null);
  const isPrivate = isSavedPrivately(form, stored, family);
  const isWholePacks = form.packAccountingMode === 'WHOLE_PACKS';
  return {
    name: form.name.trim(),
    strengthText: form.strengthText.trim() || undefined,
    composition: composition || undefined,
    inn: composition || stored?.inn,
    manufacturer: form.manufacturer.trim() || undefined,
    note: form.note.trim() || null,
    photoUrl: form.photoUrl.trim() || null,
    photoBase64: form.photoBase64 || null,
    form: form.form,
    defaultDoseAmount: usualDose(form, stored),
    defaultDoseUnit: form.defaultDoseUnit,
    remainingUnits: readRemaining(form.remainingText, packSize),
    packSize,
    ...enteredLabels(form),
    shelfLifeAfterOpeningDays: stored?.shelfLifeAfterOpeningDays,
    gtin: form.gtin.trim() || null,
    inShoppingList: stored?.inShoppingList ?? false,
    replenishedToday: stored?.replenishedToday ?? false,
    isArchived: false,
    storageCondition: form.storageCondition,
    ownerMemberIds: ownersOf(ownerId, form, stored),
    visibility: isPrivate ? 'PRIVATE' : 'SHARED',
    privateOwnerMemberId: isPrivate ? (family.viewer?.id ?? ownerId) : null,
    exclusiveToOwner: form.exclusiveToOwner,
    packAccountingMode: form.packAccountingMode,
    packCyclePreset: isWholePacks ? form.packCyclePreset : 'NONE',
    activeUnitsPerPack: isWholePacks ? form.activeUnitsPerPack : null,
    placeboUnitsPerPack: isWholePacks ? form.placeboUnitsPerPack : null,
    pauseDaysAfterPack: isWholePacks ? form.pauseDaysAfterPack : null,
  };
}

/** Who may not change the shared cabinet adds medicines to his own. */
function isSavedPrivately(
  form: EditorForm,
  stored: CabinetMedicine | undefined,
  family: EditorFamily,
): boolean {
  if (form.privateChosen && isPrivateOffered(form, family)) return true;
  return !stored && !canEditSharedCabinet(family);
}

/** A dose of 100 mg is not one of 100 tablets, nor are ten units of insulin ten millilitres. */
function usualDose({ form, defaultDoseUnit: unit }: EditorForm, stored: CabinetMedicine | undefined): number {
  const { defaultDoseAmount, defaultDoseUnit = unit } = stored ?? {};
  const isKnown = unit === defaultDoseUnit || convertDose(1, defaultDoseUnit, unit) !== null;
  return defaultDoseAmount && isKnown
    ? resolveDoseOnUnitChange(defaultDoseAmount, defaultDoseUnit, unit)
    : getUnitDoseConfigForForm(form, unit).defaultAmount;
}

/** The form shows one owner. The others, for whom it was bought as well, stay until somebody else is chosen. */
function ownersOf(
  ownerId: string | null,
  { exclusiveToOwner }: EditorForm,
  stored: CabinetMedicine | undefined,
): string[] {
  if (!ownerId) return [];
  const former = stored?.ownerMemberIds ?? [];
  return former[0] === ownerId && !exclusiveToOwner ? former : [ownerId];
}

/** The pack size of a medicine with one batch is that batch's, which must hold what is in it. */
function resizedBatches(
  stored: CabinetMedicine,
  { packAccountingMode, packSize, remainingUnits }: EnteredFields,
): CabinetBatch[] | undefined {
  const { batches } = stored;
  if (packAccountingMode !== 'UNITS' || batches?.length !== 1 || stored.packSize === packSize) return batches;
  return [{ ...batches[0], packSize: Math.max(packSize, remainingUnits) }];
}

/** A member without a value must not stand in the record: other versions read it as a value. */
function withoutAbsent<Fields extends object>(fields: Fields): Fields {
  const present = { ...fields };
  for (const [name, value] of Object.entries(present)) {
    if (value === undefined) Reflect.deleteProperty(present, name);
  }
  return present;
}
