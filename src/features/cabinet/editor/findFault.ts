import { isValidIsoDate } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { isWholePackMedicine } from '@/domain/cabinet/packs';
import { FIGURE_RULES, optionalFigureFault } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { defaultOwnerId, type EditorFamily, mayEditMedicine } from './editorFamily';
import type { EditorForm } from './editorForm';
import { packSizeRule, readActivePackRemaining } from './typedStock';

/** Says what keeps the form from being saved, or null. */
export function findFault(
  form: EditorForm,
  medicine: CabinetMedicine | undefined,
  family: EditorFamily,
): TextKey<'cabinet'> | null {
  const isRestocking = medicine !== undefined && form.editorMode === 'replenish';
  if (!isDateOrNone(isRestocking ? form.restockExpiryIso : form.expiryDateIso))
    return 'edit.errors.invalidExpiry';
  if (!isDateOrNone(form.openedDateIso)) return 'edit.errors.invalidOpened';
  const packSizeFault = optionalFigureFault(form.packSizeText, packSizeRule(medicine))
    ? 'edit.errors.invalidPackSize'
    : null;
  if (isRestocking) {
    const isAdjusted = isWholePackMedicine(medicine) && form.wholePackRestockTab === 'adjust';
    if (!isAdjusted) return packSizeFault;
    const isCountable = readActivePackRemaining(form.activePackRemainingText) !== null;
    return isCountable ? null : 'edit.errors.invalidActiveRemaining';
  }
  if (!form.name.trim()) return 'edit.errors.missingName';
  const isRemainingTyped = form.packAccountingMode !== 'WHOLE_PACKS' && form.remainingTyped;
  if (isRemainingTyped && optionalFigureFault(form.remainingText, FIGURE_RULES.stock)) {
    return 'stockAdjust.errors.invalidAmount';
  }
  if (packSizeFault) return packSizeFault;
  if (form.exclusiveToOwner && !form.chosenOwnerId && !defaultOwnerId(family)) {
    return 'edit.errors.missingOwner';
  }
  return mayEditMedicine(medicine, family) ? null : 'edit.errors.noEditPermission';
}

function isDateOrNone(text: string): boolean {
  const date = text.trim();
  return date === '' || isValidIsoDate(date);
}
