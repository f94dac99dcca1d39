import { MEDICATION_FORMS, type MedicationForm } from '@/domain/records/enumerations';

/** The server may name forms that the app does not have. */
export function toSafeMedicationForm(form?: string | null): MedicationForm {
  return MEDICATION_FORMS.find((known) => known === form) ?? 'TABLET';
}
