import { folded } from '../records/storedTexts';
import { CLINICAL_SUBSTANCES, type ClinicalSubstance } from './substances';

/**
 * Finds the names of substances in texts of packs and prescriptions, in each of the app's languages.
 *
 * Words consist of letters and digits; regular expressions' own word boundaries don't know Cyrillic. A name of
 * up to five characters must be a whole word, so that "миг" isn't found in "мигрень"; a longer one may also
 * begin a word, which finds its inflected forms.
 */

export const MIN_NAME_LENGTH = 3;
export const MIN_PREFIX_LENGTH = 6;

/** For regular expressions over normalised texts, with the flag "u". */
export const WORD_START = '(?<![\\p{L}\\d])';
export const WORD_END = '(?![\\p{L}\\d])';

const WORD = /[\p{L}\d]+/gu;
const WORD_CHARACTER = /[\p{L}\d]/u;

export function normalizeText(text: unknown): string {
  return (
    folded(text)
      // Iodine in Belarusian.
      .replace(/(?<!\p{L})ёд/gu, 'йод')
      // And "could not" and "could hardly", which are no painkiller.
      .replace(/(?<!\p{L})(?:не|ледзь(?:ве)?) міг(?!\p{L})/gu, ' ')
      .replaceAll('ё', 'е')
      .replace(/[«»"'()[\]\s]+/g, ' ')
      .trim()
  );
}

/** `text` is normalised already. */
export function aliasMatchesNormalized(text: string, alias: string): boolean {
  const name = normalizeText(alias);
  if (name.length < MIN_NAME_LENGTH) return false;
  for (let at = text.indexOf(name); at >= 0; at = text.indexOf(name, at + 1)) {
    if (WORD_CHARACTER.test(text[at - 1] ?? '')) continue;
    if (name.length >= MIN_PREFIX_LENGTH || !WORD_CHARACTER.test(text[at + name.length] ?? '')) return true;
  }
  return false;
}

/** How Belarusian may write Russian letters, in this order. A last "о" stays: "железо" is iron, "железа" also a gland. */
const IN_BELARUSIAN: readonly (readonly [RegExp, string])[] = [
  [/о(?=\p{L})/gu, '[оая]'],
  [/(?<=и)а/g, '[ая]'],
  [/д(?=и)/g, 'дз?'],
  [/т(?=и)/g, '[тц]'],
  [/л(?=д)/g, 'ль?'],
  [/в/g, '[вў]'],
  [/е/g, '[еэ]'],
  [/у/g, '[уў]'],
  [/и/g, '[иіы]'],
];

/**
 * Belarusian writes names as they sound: "Амаксіцылін", "Цэфтрыяксон", "Ларатадзін". Gives the regular expression for
 * Russian names in both spellings.
 */
export function inEitherSpelling(names: string): string {
  const singles = names.replace(/(?<=([б-т]))\1/g, '$1?');
  return IN_BELARUSIAN.reduce((spelt, [letter, either]) => spelt.replace(letter, either), singles);
}

// Hundreds of names are looked for in every course while a person types: only those that begin like a word
// of the text are compared with it.
const NAMES_BY_START = new Map<string, { pattern: RegExp; position: number }[]>();
CLINICAL_SUBSTANCES.forEach(({ aliases }, position) => {
  for (const alias of aliases) {
    const spellings = inEitherSpelling(normalizeText(alias));
    const pattern = new RegExp(alias.length < MIN_PREFIX_LENGTH ? spellings + WORD_END : spellings, 'uy');
    for (const start of /^\[(.+?)\]/.exec(spellings)?.[1] ?? spellings.charAt(0)) {
      NAMES_BY_START.set(start, [...(NAMES_BY_START.get(start) ?? []), { pattern, position }]);
    }
  }
});

/** Gives the substances that the normalised text names, in their own order. */
export function findSubstances(text: string): ClinicalSubstance[] {
  const found = new Set<number>();
  for (const { index } of text.matchAll(WORD)) {
    for (const { pattern, position } of NAMES_BY_START.get(text.charAt(index)) ?? []) {
      pattern.lastIndex = index;
      if (pattern.test(text)) found.add(position);
    }
  }
  return [...found].sort((a, b) => a - b).flatMap((position) => CLINICAL_SUBSTANCES[position] ?? []);
}
