import { getLocales } from 'expo-localization';

/** The languages that the user has chosen for the device, most preferred first, such as "ru-RU". */
export function getLocaleCandidates(): string[] {
  return getLocales().map((locale) => locale.languageTag);
}

/** Tells the system in which language the app's texts are. A phone's screen reader goes by its own setting. */
export function declareLanguage(_locale: string): void {}
