import { todayIso } from '@/core/dates';
import { areOtherStrengths } from '@/domain/cabinet/courseNames';
import { isAllExpired } from '@/domain/cabinet/expiry';
import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { usableMedicines } from './formFigures';
import { isPrivateCourse, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

/**
 * Finds the medicine of the cabinet that the course will draw on when none was chosen: the store links one of the same
 * name in any case. What is entered is another medicine, and gets a card of its own, where that one
 *
 * 1. has expired;
 * 2. has another strength than the pack that was scanned;
 * 3. is used up, and would show the family what only the user is to see, or the reverse.
 */
export function findNamesake(form: WizardForm, family: WizardFamily): CabinetMedicine | undefined {
  const medicines = usableMedicines(form.memberId, family);
  const isPrivate = isPrivateCourse(form, family);
  const isSeenAlike = (medicine: CabinetMedicine) => (medicine.visibility === 'PRIVATE') === isPrivate;
  const isOther = (medicine: CabinetMedicine) =>
    isAllExpired(medicine, todayIso()) ||
    areOtherStrengths(medicine.strengthText, form.cabinetStrength) ||
    (isUsedUp(medicine) && !isSeenAlike(medicine));
  const possible = form.autoAddToCabinet ? medicines.filter((medicine) => !isOther(medicine)) : medicines;
  return (
    findLinkedCabinetMedicine(possible.filter(isSeenAlike), form) ?? findLinkedCabinetMedicine(possible, form)
  );
}

export function isUsedUp(medicine: CabinetMedicine): boolean {
  return getEffectiveCabinetRemaining(medicine) <= 0;
}
