import type { CabinetMedicine } from '../records/cabinet';
import { folded } from '../records/storedTexts';

/** Under each letter the Cyrillic one that it looks or sounds like. The last is the Belarusian and Kazakh "і". */
const LETTERS = 'abcdefghiklmnoprtxyzі';
const READ_AS = 'авсдефгниклмнорртхузи';

/**
 * The letters that are read so. H and P have taken the places of N and R, which therefore count only alone behind a
 * Cyrillic name, as in "Курантил N 75" and "Диабетон MR": no two Latin names become one. Vitamin N is not vitamin H.
 */
const REPLACED = /[a-ik-moptx-zі]|(?<=[а-я].*[\s-]m?)(?<!там[иі]н[\s-])[nr](?![a-z])/g;

/**
 * Tells whether a course is named like the medicine. Either name may carry the medicine's strength, written
 * in one of the usual ways.
 */
export function doesCourseNameMatchCabinet(
  courseName: string | null | undefined,
  medicine: Pick<CabinetMedicine, 'name' | 'strengthText'>,
  read = comparableName,
): boolean {
  const course = read(courseName);
  const name = read(medicine.name);
  if (!course || !name) return false;
  if (course === name) return true;
  const strength = read(medicine.strengthText);
  return strength !== '' && (isNamedWith(course, name, strength) || isNamedWith(name, course, strength));
}

/**
 * Reads a medicine's name for comparing and searching. A pack's "Магне B6" and "L-Тироксин" are in part Latin; people
 * type them with the letters that their keyboard has, and a Belarusian one has "і" for "и".
 */
export function comparableName(text: string | null | undefined): string {
  return spelledName(text)
    .replaceAll('q', 'ку')
    .replace(REPLACED, (letter) => READ_AS[LETTERS.indexOf(letter)]);
}

/** Keeps letters apart that only look alike. The end of a search may stand before the digit that makes it a decimal. */
export function spelledName(text: string | null | undefined): string {
  return folded(text)
    .replaceAll('ё', 'е')
    .replace(/(\d),(?=\d|$)/g, '$1.')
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
