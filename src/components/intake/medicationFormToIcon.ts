import { MEDICATION_FORMS } from '@/domain/records/enumerations';
import { codeWord } from '@/domain/records/storedTexts';

const formNames: ReadonlySet<string> = new Set(MEDICATION_FORMS);

/** The icon key of a medication form in any case; a form that is not known looks like a tablet. */
export function medicationFormToIcon(form: string): string {
  const name = codeWord(form);
  return `form-${(formNames.has(name) ? name : 'TABLET').toLowerCase()}`;
}
