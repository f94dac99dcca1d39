import { getLocales } from 'expo-localization';

/** The device's language and locale texts, most preferred first, as the platform writes them. */
export function getLocaleCandidates(): string[] {
  return [
    ...getLocales().map((locale) => locale.languageTag),
    Intl.DateTimeFormat().resolvedOptions().locale,
  ];
}
