import { MEDICATION_FORMS } from '@/domain/records/enumerations';

const formNames: ReadonlySet<string> = new Set(MEDICATION_FORMS);

/** The icon key of a medication form in any case; a form that is not known looks like a tablet. */
export function medicationFormToIcon(form: string): string {
  const name = form.toUpperCase();
  return `form-${(formNames.has(name) ? name : 'TABLET').toLowerCase()}`;
}
