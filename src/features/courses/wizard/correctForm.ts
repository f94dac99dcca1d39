import { withoutMedicine } from './medicineChoice';
import { findItemOwner, findMedicine, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';
import type { WizardStart } from './wizardParams';
import type { WizardStep } from './wizardSteps';

/**
 * Keeps the form on what is still there, and gives the same form while all of it is.
 *
 * 1. A member who is archived or gone makes way for the one the wizard was opened for, the medicine's owner or the user,
 *    who may not be among the members himself: he may have just joined.
 * 2. A linked medicine that has left the cabinet is a new one again, which can be added.
 * 3. A step that has dropped out of the list makes way for the first.
 */
export function correctForm(
  form: WizardForm,
  steps: readonly WizardStep[],
  start: WizardStart,
  family: WizardFamily,
): WizardForm {
  const isActive = (memberId: string) => family.activeMembers.some(({ id }) => id === memberId);
  if (family.activeMembers.length > 0 && !isActive(form.memberId)) {
    const owner = findItemOwner(findMedicine(family, start.cabinetId), family);
    const substitute = owner ?? family.viewer ?? family.activeMembers[0];
    const memberId = isActive(start.memberId) ? start.memberId : substitute.id;
    if (memberId !== form.memberId) return { ...form, memberId };
  }
  if (form.cabinetMedicineId && !findMedicine(family, form.cabinetMedicineId)) return withoutMedicine(form);
  return steps.some(({ key }) => key === form.stepKey) ? form : { ...form, stepKey: steps[0].key };
}
