import { useAppTranslation } from '@/core/useAppTranslation';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { evaluateCandidateCourseSafety } from '@/domain/safety/evaluation';
import { useKalvioStore } from '@/store/useKalvioStore';
import { endDateOf } from './formFigures';
import { isSameButForStrength } from './sameMedicine';
import { findMedicine, selectedMemberOf, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

/** What speaks against the course, by the member's allergies and other courses. */
export function useSafetyAlerts(
  form: WizardForm,
  family: WizardFamily,
  /** The course itself, once it is among the others. */
  ownCourseId: string | null,
): ClinicalAlert[] {
  const { locale } = useAppTranslation();
  const courses = useKalvioStore((state) => state.snapshot.medications);
  // A card of the name knows what it contains, also when it has expired or is of another strength.
  const namesake = family.cabinetMedicines.find(
    (medicine) => (medicine.inn || medicine.composition) && isSameButForStrength(form.name, medicine.name),
  );
  const known = findMedicine(family, form.cabinetMedicineId) ?? namesake;
  return evaluateCandidateCourseSafety(
    {
      id: ownCourseId ?? undefined,
      memberId: form.memberId,
      name: form.name,
      form: form.form,
      cabinetMedicineId: form.cabinetMedicineId,
      inn: form.cabinetInn || known?.inn,
      composition: form.cabinetComposition || known?.composition,
      startDateIso: form.startDateIso,
      endDateIso: endDateOf(form),
    },
    courses,
    family.cabinetMedicines,
    selectedMemberOf(form, family),
    family.viewer,
    locale,
  );
}
