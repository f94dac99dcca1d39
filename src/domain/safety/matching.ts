import { folded } from '../records/storedTexts';
import { CLINICAL_SUBSTANCES, type ClinicalSubstance } from './substances';

/**
 * Finds the names of substances in texts of packs and prescriptions, Russian and Latin.
 *
 * Words consist of the letters а to я, a to z and of digits; regular expressions' own word boundaries don't
 * know Cyrillic. A name of up to five characters must be a whole word, so that "миг" isn't found in
 * "мигрень"; a longer one may also begin a word, which finds its inflected forms.
 */

export const MIN_NAME_LENGTH = 3;
export const MIN_PREFIX_LENGTH = 6;

/** For regular expressions over normalised texts. */
export const WORD_START = '(?<![а-яa-z0-9])';
export const WORD_END = '(?![а-яa-z0-9])';

export function normalizeText(text: unknown): string {
  return folded(text)
    .replaceAll('ё', 'е')
    .replace(/[«»"'()[\]\s]+/g, ' ')
    .trim();
}

/** `text` is normalised already. */
export function aliasMatchesNormalized(text: string, alias: string): boolean {
  const name = normalizeText(alias);
  if (name.length < MIN_NAME_LENGTH) return false;
  for (let at = text.indexOf(name); at >= 0; at = text.indexOf(name, at + 1)) {
    if (!isWordCharacter(text, at - 1) && endsName(text, at, name)) return true;
  }
  return false;
}

// Hundreds of names are looked for in every course while a person types: only those that begin like a word
// of the text are compared with it.
const NAMES_BY_START = new Map<string, { name: string; position: number }[]>();
CLINICAL_SUBSTANCES.forEach(({ aliases }, position) => {
  for (const alias of aliases) {
    const name = normalizeText(alias);
    const start = name.slice(0, MIN_NAME_LENGTH);
    const names = NAMES_BY_START.get(start) ?? [];
    NAMES_BY_START.set(start, [...names, { name, position }]);
  }
});

/** Gives the substances that the normalised text names, in their own order. */
export function findSubstances(text: string): ClinicalSubstance[] {
  const found = new Set<number>();
  for (let at = 0; at <= text.length - MIN_NAME_LENGTH; at++) {
    if (isWordCharacter(text, at - 1)) continue;
    for (const { name, position } of NAMES_BY_START.get(text.slice(at, at + MIN_NAME_LENGTH)) ?? []) {
      if (text.startsWith(name, at) && endsName(text, at, name)) found.add(position);
    }
  }
  return [...found].sort((a, b) => a - b).flatMap((position) => CLINICAL_SUBSTANCES[position] ?? []);
}

function endsName(text: string, at: number, name: string): boolean {
  return name.length >= MIN_PREFIX_LENGTH || !isWordCharacter(text, at + name.length);
}

function isWordCharacter(text: string, at: number): boolean {
  const character = text[at];
  if (character === undefined) return false;
  return (
    (character >= 'а' && character <= 'я') ||
    (character >= 'a' && character <= 'z') ||
    (character >= '0' && character <= '9')
  );
}
