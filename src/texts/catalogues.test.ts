import { describe, expect, it } from 'vitest';
import { i18nResources } from '@/core/catalogues';
import type { LocaleCode } from '@/core/languages';

type Tree = { [name: string]: string | Tree };
type Entry = [key: string, text: string];

/** Keys of each namespace, a plural family counted once. */
const KEY_COUNTS = {
  common: 123,
  notifications: 108,
  store: 119,
  platform: 50,
  safety: 251,
  report: 334,
  ui: 197,
  auth: 254,
  today: 264,
  cabinet: 591,
  family: 429,
  profile: 397,
};

const PLURAL_FORMS = {
  en: ['one', 'other'],
  ru: ['one', 'few', 'many', 'other'],
  be: ['one', 'few', 'many', 'other'],
  kk: ['one', 'other'],
} satisfies Record<LocaleCode, string[]>;

/** Every letter that a Cyrillic word of the language may hold. */
const ALPHABETS = {
  ru: 'абвгдеёжзийклмнопрстуфхцчшщъыьэюя',
  be: 'абвгдеёжзійклмнопрстуўфхцчшыьэюя',
  kk: 'аәбвгғдеёжзийкқлмнңоөпрстуұүфхһцчшщъыіьэюя',
};

/**
 * The only words in Latin letters that a translation may hold. Any other is a text left in English,
 * or a Latin letter that only looks Cyrillic.
 */
const LATIN_WORDS = new Set(
  [
    'Kalvio KALVIO',
    // Other products and their parts
    'Android AlarmManager Apple Boosty Calendar CloudTips Credential Doze Expo Go Google ID iOS Manager',
    'Play RapidOCR RuStore SQLCipher SQLite Telegram VK',
    // Phone melodies, which every phone lists under their English names
    'Crystal Pixies Water',
    // Formats, protocols and terms that pharmacists, doctors and phones write so
    'AES Al API APK CSRF CSV DataMatrix EAN FCM FEFO GCM GTIN HttpOnly ics JSON Mg OAuth OCR OTA Passkey',
    'PDF PRF push Push PWA QT RFC SHA SMTP',
    // As it is typed or sent: the invite code, a server path and a sign-in parameter
    'FAM XXXX health state',
    // The version sign, and "every N days"
    'v N',
  ].flatMap((words) => words.split(' ')),
);

/** Placeholders, addresses, file names and codes with digits: no words of any language. */
const NOT_WORDS = /\{\{\w+\}\}|\S+@\S+|\S+\.json|°C|(?:[A-Z]+-)+\d+|[A-Z]*\d+[A-Z]*/g;

const LANGUAGES = Object.keys(PLURAL_FORMS) as (keyof typeof PLURAL_FORMS)[];
const TRANSLATIONS = Object.keys(ALPHABETS) as (keyof typeof ALPHABETS)[];
const NAMESPACES = Object.keys(KEY_COUNTS) as (keyof typeof KEY_COUNTS)[];
const PLURAL_SUFFIX = /_(one|few|many|other)$/;

const entries = (language: keyof typeof PLURAL_FORMS, namespace: keyof typeof KEY_COUNTS) =>
  flatten(i18nResources[language][namespace]);

function flatten(tree: Tree, path = ''): Entry[] {
  return Object.entries(tree).flatMap(([name, value]): Entry[] =>
    typeof value === 'string' ? [[path + name, value]] : flatten(value, `${path}${name}.`),
  );
}

const baseKey = (key: string) => key.replace(PLURAL_SUFFIX, '');

const baseKeys = (catalogue: Entry[]) => [...new Set(catalogue.map(([key]) => baseKey(key)))];

const placeholders = (text: string) =>
  [...new Set(text.match(/\{\{[a-z][a-zA-Z0-9]*\}\}/g))].sort().join(' ');

it('Belarusian keeps «г» for grams', () => {
  const texts = NAMESPACES.flatMap((namespace) => entries('be', namespace));
  const keys = texts.filter(([, text]) => /(?<!\p{L})г(?!\p{L})/u.test(text)).map(([key]) => key);
  expect(keys).toEqual(['labels.units.G']);
});

it('Kazakh gives no ending to the name of the app', () => {
  const texts = NAMESPACES.flatMap((namespace) => entries('kk', namespace));
  expect(texts.filter(([, text]) => /Kalvio[-‑]?[а-яәіө]/.test(text))).toEqual([]);
});

describe.each(NAMESPACES)('texts of %s', (namespace) => {
  const english = entries('en', namespace);
  const families = new Set(english.filter(([key]) => PLURAL_SUFFIX.test(key)).map(([key]) => baseKey(key)));
  const englishText = new Map(english.map(([key, text]) => [baseKey(key), text]));

  it('has its full number of keys', () => {
    expect(baseKeys(english)).toHaveLength(KEY_COUNTS[namespace]);
  });

  it.each(LANGUAGES)('%s holds the same keys in the same order, with its plural forms', (language) => {
    const expected = baseKeys(english).flatMap((key) =>
      families.has(key) ? PLURAL_FORMS[language].map((form) => `${key}_${form}`) : [key],
    );
    expect(entries(language, namespace).map(([key]) => key)).toEqual(expected);
  });

  it.each(LANGUAGES)('%s says something everywhere, with the same placeholders', (language) => {
    const faults = entries(language, namespace).filter(
      ([key, text]) =>
        text.trim() === '' ||
        placeholders(text) !== placeholders(englishText.get(baseKey(key)) ?? '') ||
        /[{}]/.test(text.replaceAll(/\{\{[a-z][a-zA-Z0-9]*\}\}/g, '')),
    );
    expect(faults).toEqual([]);
  });

  it.each(TRANSLATIONS)('%s is written in its own letters', (language) => {
    const isForeign = (word: string) =>
      /\p{Script=Latin}/u.test(word)
        ? !LATIN_WORDS.has(word)
        : [...word.toLowerCase()].some((letter) => !ALPHABETS[language].includes(letter));
    const faults = entries(language, namespace).flatMap(([key, text]) => {
      const words = text.replaceAll(NOT_WORDS, ' ').match(/\p{L}+/gu) ?? [];
      return words.filter(isForeign).map((word) => `${key}: ${word}`);
    });
    expect(faults).toEqual([]);
  });
});
