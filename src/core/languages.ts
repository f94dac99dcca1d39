/**
 * The form of a language that the texts, the server and the formatting of dates and numbers use. A new language
 * begins here: the type check then names every place that must learn it.
 */
export type LocaleCode = 'ru' | 'en' | 'be' | 'kk';

/** The form that the family snapshot and the stored preference hold. */
export type AppLanguage = Uppercase<LocaleCode>;

export interface LocaleMeta {
  readonly code: LocaleCode;
  readonly appLanguage: AppLanguage;
  /** The full tag for formatting services. */
  readonly bcp47: string;
  readonly shortLabel: string;
  /** The language's name in the language itself. */
  readonly nativeName: string;
  readonly decimalSeparator: ',' | '.';
  readonly dateOrder: 'dmy' | 'mdy';
  /** Primary subtags that also mean this language: people and devices write country codes here. */
  readonly aliases: readonly string[];
}

export const DEFAULT_LOCALE: LocaleCode = 'en';
export const DEFAULT_APP_LANGUAGE: AppLanguage = 'EN';

/** The preference that holds the language the user chose. */
export const DEVICE_LANGUAGE_PREF_KEY = 'kalvio_language_v1';

const RUSSIAN: LocaleMeta = {
  code: 'ru',
  appLanguage: 'RU',
  bcp47: 'ru-RU',
  shortLabel: 'RU',
  nativeName: 'Русский',
  decimalSeparator: ',',
  dateOrder: 'dmy',
  aliases: ['ru'],
};

const ENGLISH: LocaleMeta = {
  code: 'en',
  appLanguage: 'EN',
  bcp47: 'en-US',
  shortLabel: 'EN',
  nativeName: 'English',
  decimalSeparator: '.',
  dateOrder: 'mdy',
  aliases: ['en'],
};

const BELARUSIAN: LocaleMeta = {
  code: 'be',
  appLanguage: 'BE',
  bcp47: 'be-BY',
  shortLabel: 'BE',
  nativeName: 'Беларуская',
  decimalSeparator: ',',
  dateOrder: 'dmy',
  aliases: ['be', 'by'],
};

const KAZAKH: LocaleMeta = {
  code: 'kk',
  appLanguage: 'KK',
  bcp47: 'kk-KZ',
  shortLabel: 'KK',
  nativeName: 'Қазақша',
  decimalSeparator: ',',
  dateOrder: 'dmy',
  aliases: ['kk', 'kz'],
};

/** In the order in which language pickers show them. */
export const LOCALE_META_BY_CODE: Readonly<Record<LocaleCode, LocaleMeta>> = {
  ru: RUSSIAN,
  en: ENGLISH,
  be: BELARUSIAN,
  kk: KAZAKH,
};

export const SUPPORTED_LOCALES: readonly LocaleMeta[] = Object.values(LOCALE_META_BY_CODE);

export const SUPPORTED_LOCALE_CODES: readonly LocaleCode[] = SUPPORTED_LOCALES.map(({ code }) => code);

export const LOCALE_META_BY_APP_LANGUAGE: Readonly<Record<AppLanguage, LocaleMeta>> = {
  RU: RUSSIAN,
  EN: ENGLISH,
  BE: BELARUSIAN,
  KK: KAZAKH,
};

const CODE_BY_ALIAS: ReadonlyMap<string, LocaleCode> = new Map(
  SUPPORTED_LOCALES.flatMap(({ code, appLanguage, aliases }) =>
    [code, appLanguage.toLowerCase(), ...aliases].map((alias) => [alias, code] as const),
  ),
);

/** Finds the language that any locale text means ("ru_RU", "EN-gb", "by"), or null when we don't speak it. */
export function normalizeToAppLocale(value: unknown): LocaleCode | null {
  if (typeof value !== 'string') return null;
  // Nearly always it is a locale code already, and every text that is looked up asks.
  const known = CODE_BY_ALIAS.get(value);
  if (known) return known;
  const [primarySubtag = ''] = value.trim().toLowerCase().replaceAll('_', '-').split('-');
  return CODE_BY_ALIAS.get(primarySubtag) ?? null;
}

export function normalizeToAppLanguage(value: unknown): AppLanguage | null {
  const code = normalizeToAppLocale(value);
  return code && LOCALE_META_BY_CODE[code].appLanguage;
}

export function appLanguageToLocale(value: unknown, fallback: LocaleCode = DEFAULT_LOCALE): LocaleCode {
  return normalizeToAppLocale(value) ?? fallback;
}

export function localeToAppLanguage(
  value: unknown,
  fallback: AppLanguage = DEFAULT_APP_LANGUAGE,
): AppLanguage {
  return normalizeToAppLanguage(value) ?? fallback;
}

export function getLocaleMeta(value: unknown): LocaleMeta {
  return LOCALE_META_BY_CODE[appLanguageToLocale(value)];
}
