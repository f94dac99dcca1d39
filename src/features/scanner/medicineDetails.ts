import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import type { CatalogMedicine } from '@/data/server/types';
import { getFormLabel } from '@/domain/records/labels';
import { toSafeMedicationForm } from './medicationForm';

type Details = Pick<CatalogMedicine, 'formType' | 'dosageText' | 'packSize' | 'manufacturer'>;

/** Sums up a medicine of a catalogue in one line. */
export function medicineDetails(
  { formType, packSize, manufacturer }: Omit<Details, 'dosageText'>,
  locale: LocaleCode,
): string {
  return joined([formLabel(formType, locale), packText(packSize, locale), manufacturer]);
}

/** The same of what was read on a box, where a form that was not read is not guessed. */
export function readDetails(
  { formType, dosageText, packSize }: Omit<Details, 'manufacturer'>,
  locale: LocaleCode,
): string {
  return joined([formType && formLabel(formType, locale), dosageText, packText(packSize, locale)]);
}

const formLabel = (form: string | undefined, locale: LocaleCode) =>
  getFormLabel(toSafeMedicationForm(form), locale);

function packText(packSize: number | undefined, locale: LocaleCode): string {
  return packSize ? tCore('scanner.catalog.packBadge', { ns: 'report', lng: locale, packSize }) : '';
}

function joined(parts: readonly (string | undefined)[]): string {
  return parts.filter(Boolean).join(' · ');
}
