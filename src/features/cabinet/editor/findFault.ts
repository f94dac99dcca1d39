import { isValidIsoDate } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { isWholePackMedicine } from '@/domain/cabinet/packs';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { defaultOwnerId, type EditorFamily, mayEditMedicine } from './editorFamily';
import type { EditorForm } from './editorForm';
import { readActivePackRemaining } from './typedStock';

/** Says what keeps the form from being saved, or null. */
export function findFault(
  form: EditorForm,
  medicine: CabinetMedicine | undefined,
  family: EditorFamily,
): TextKey<'cabinet'> | null {
  if (!isDateOrNone(form.expiryDateIso)) return 'edit.errors.invalidExpiry';
  if (!isDateOrNone(form.openedDateIso)) return 'edit.errors.invalidOpened';
  if (medicine && form.editorMode === 'replenish') {
    const isAdjusted = isWholePackMedicine(medicine) && form.wholePackRestockTab === 'adjust';
    const isCountable = !isAdjusted || readActivePackRemaining(form.activePackRemainingText) !== null;
    return isCountable ? null : 'edit.errors.invalidActiveRemaining';
  }
  if (!form.name.trim()) return 'edit.errors.missingName';
  if (form.exclusiveToOwner && !form.chosenOwnerId && !defaultOwnerId(family)) {
    return 'edit.errors.missingOwner';
  }
  return mayEditMedicine(medicine, family) ? null : 'edit.errors.noEditPermission';
}

function isDateOrNone(text: string): boolean {
  const date = text.trim();
  return date === '' || isValidIsoDate(date);
}
