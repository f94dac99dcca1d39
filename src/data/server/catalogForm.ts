import { MEDICATION_FORMS, type MedicationForm } from '@/domain/records/enumerations';

/** The server's medicine catalogue knows the app's forms; any other goes into the description of a tablet. */
export function mapFormToBackendCatalogForm(form: string): {
  formType: MedicationForm;
  formDescription: string;
} {
  const name = form.trim().toUpperCase();
  const known = MEDICATION_FORMS.find((medicationForm) => medicationForm === name);
  return known ? { formType: known, formDescription: '' } : { formType: 'TABLET', formDescription: name };
}
