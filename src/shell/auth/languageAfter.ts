import { type AppLanguage, SUPPORTED_LOCALES } from '@/core/languages';

/** The language button goes around the list of languages. From one that is not in it, it starts at the first. */
export function languageAfter(current: AppLanguage): AppLanguage {
  const index = SUPPORTED_LOCALES.findIndex(({ appLanguage }) => appLanguage === current);
  return SUPPORTED_LOCALES[(index + 1) % SUPPORTED_LOCALES.length].appLanguage;
}
