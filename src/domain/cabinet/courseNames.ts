import type { CabinetMedicine } from '../records/cabinet';
import { folded } from '../records/storedTexts';

/**
 * Tells whether a course is named like the medicine. Either name may carry the medicine's strength, written
 * in one of the usual ways.
 */
export function doesCourseNameMatchCabinet(
  courseName: string | null | undefined,
  medicine: Pick<CabinetMedicine, 'name' | 'strengthText'>,
): boolean {
  const course = comparableName(courseName);
  const name = comparableName(medicine.name);
  if (!course || !name) return false;
  if (course === name) return true;
  const strength = comparableName(medicine.strengthText);
  return strength !== '' && (isNamedWith(course, name, strength) || isNamedWith(name, course, strength));
}

export function comparableName(text: string | null | undefined): string {
  return folded(text)
    .replaceAll('ё', 'е')
    .replace(/(\d),(?=\d)/g, '$1.')
    .replace(/\s+/g, ' ');
}

function isNamedWith(longName: string, name: string, strength: string): boolean {
  return [
    `${name} ${strength}`,
    `${name}, ${strength}`,
    `${name} (${strength})`,
    `${name} · ${strength}`,
    `${name} - ${strength}`,
  ].includes(longName);
}
