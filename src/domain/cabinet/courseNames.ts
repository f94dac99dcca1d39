import { parseSingleUnitStrengthMg } from '../intakes/doseRules';
import type { CabinetMedicine } from '../records/cabinet';
import { folded, trimmed } from '../records/storedTexts';

type NamedMedicine = Pick<CabinetMedicine, 'name' | 'strengthText'>;
type Text = string | null | undefined;

/** Under each letter the Cyrillic one that it looks or sounds like. The last is the Belarusian and Kazakh "і". */
const LETTERS = 'abcdefghiklmnoprtxyzі';
const READ_AS = 'авсдефгниклмнорртхузи';

/** `kept` is a regular expression for the letters that stay. */
function readingOf(kept?: string): (text: Text) => string {
  const letters = new RegExp(`[${LETTERS}]${kept ? `(?<!${kept})` : ''}`, 'g');
  return (text) =>
    spelledName(text)
      .replaceAll('q', 'ку')
      .replace(letters, (letter) => READ_AS[LETTERS.indexOf(letter)]);
}

/**
 * Reads a medicine's name for comparing and searching. A pack's "Магне B6" and "L-Тироксин" are in part Latin; people
 * type them with the letters that their keyboard has, and a Belarusian one has "і" for "и". No letter depends on those
 * beside it, so that a part of a name is found in the whole.
 */
export const comparableName = readingOf();

/** H and P by their looks, as in "Энап-HL" and "Витамин PP". */
const byLooks = readingOf('[nr]');
/** N and R by their sound, as in "Курантил N" and "Диабетон MR". "Витамин Н" is never vitamin N. */
const bySound = readingOf('[hp]|м[иі]н n');

/**
 * Tells whether a course is named like the medicine. Either name may carry the medicine's strength, written
 * in one of the usual ways. Both are read in one way, so that no two Latin names become one.
 */
export function doesCourseNameMatchCabinet(courseName: Text, medicine: NamedMedicine): boolean {
  return (
    isNamedAlike(courseName, medicine, comparableName) &&
    [byLooks, bySound].some((read) => isNamedAlike(courseName, medicine, read))
  );
}

export function isNamedAlike(
  courseName: Text,
  medicine: NamedMedicine,
  read: (text: Text) => string,
): boolean {
  const course = read(courseName);
  const name = read(medicine.name);
  if (!course || !name) return false;
  if (course === name) return true;
  const strength = read(medicine.strengthText);
  return strength !== '' && (isNamedWith(course, name, strength) || isNamedWith(name, course, strength));
}

/** Names a medicine so that nobody takes or buys another strength of it that is at home too. */
export function unmistakableName(medicine: NamedMedicine, medicines: readonly CabinetMedicine[]): string {
  const name = folded(medicine.name);
  const full = nameWithStrength(medicine);
  const hasNamesake = medicines.some((other) => {
    const itsName = folded(other.name);
    const isOfName = itsName === name || itsName.replace(/\s\d.*/, '') === name;
    return !other.isArchived && isOfName && folded(nameWithStrength(other)) !== folded(full);
  });
  return hasNamesake ? full : medicine.name;
}

export function nameWithStrength({ name, strengthText }: NamedMedicine): string {
  return saysStrength(name, strengthText) ? name : `${name} ${strengthText}`;
}

/** Many packs and people write the strength into the name, or its figure: "L-Thyroxin 50". */
export function saysStrength(name: Text, strengthText: Text): boolean {
  const strength = comparableName(strengthText);
  const figure = /^\d[\d.]*/.exec(strength)?.[0] ?? strength;
  const [, behind] = ` ${comparableName(name)}`.split(` ${figure}`);
  return !strength || (behind !== undefined && !/^[\d.]/.test(behind));
}

/**
 * Parts a course's name from what it says behind that of its medicine, such as " left eye": this tells two courses of
 * one bottle apart. What has figures is another strength or another medicine, as vitamin B6 is not B.
 */
export function partedName(courseName: Text, ...medicines: NamedMedicine[]): [name: string, added: string] {
  const name = trimmed(courseName);
  const [behind = ''] = medicines
    .flatMap((medicine) => [trimmed(medicine.name), trimmed(nameWithStrength(medicine))])
    .filter((known) => folded(name).startsWith(folded(known)))
    .map((known) => name.slice(known.length).replace(/^ [\d.,]+ ?%/, ''))
    .sort((a, b) => a.length - b.length);
  const added = /^,? \D+$/.test(behind) ? behind : '';
  return [name.slice(0, name.length - added.length), added];
}

/** Tells whether both strengths are known, and differ. */
export function areOtherStrengths(...texts: [Text, Text]): boolean {
  const [own, other] = texts.map((text) =>
    comparableName(text)
      .replace(/\s/g, '')
      .replace(/\d[\d.]*/g, (figure) => String(Number.parseFloat(figure))),
  );
  const [wording, otherWording] = [own, other].map((text) => text.replace(/[\d.]+/g, '#'));
  if (wording === otherWording) return own !== other;
  // "0.5 g" is "500 mg", and "100 mg/5 ml" is "20 mg/ml". What cannot be read is NaN, and differs from nothing.
  const inPiece = texts.map((text) => parseSingleUnitStrengthMg(text) ?? Number.NaN);
  const inMl = [own, other].map(mgInMl);
  return [inPiece, inMl].some(([first, second]) => Math.abs(first - second) > 1e-6);
}

function mgInMl(strength: string): number {
  const [, mg, ml] = /^([\d.]+)мг\/([\d.]*)мл/.exec(strength) ?? [];
  return Number(mg) / Number(ml || 1);
}

/** Reads a text to search in or for. On the way to "2,5" a search is "2,". */
export function searchableText(text: Text): string {
  return comparableName(text).replaceAll(',', '.');
}

/** Keeps letters apart that only look alike. */
export function spelledName(text: Text): string {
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
