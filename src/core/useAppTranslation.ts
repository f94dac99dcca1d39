import { useSyncExternalStore } from 'react';
import { type AppLanguage, LOCALE_META_BY_CODE, type LocaleCode } from './languages';
import type { TextKey, TextNamespace } from './textKeys';
import { getActiveLocale, lookUpText, subscribeToLocale, type TextOptions } from './texts';

/** Looks texts up in the namespace it was made for, unless `ns` names another. */
export type Translate<Own extends TextNamespace = 'common'> = <Namespace extends TextNamespace = Own>(
  key: TextKey<Namespace>,
  options?: TextOptions<Namespace>,
) => string;

export interface AppTranslation<Own extends TextNamespace> {
  t: Translate<Own>;
  locale: LocaleCode;
  language: AppLanguage;
  isEn: boolean;
  isRu: boolean;
}

/**
 * Gives a component its texts. They follow the runtime's own language, which changes in the same step as the
 * family snapshot's, so a component needs no store for them.
 */
export function useAppTranslation<Own extends TextNamespace = 'common'>(
  namespace?: Own,
): AppTranslation<Own> {
  const locale = useSyncExternalStore(subscribeToLocale, getActiveLocale);
  // The locale belongs to the function: what is memoised by it is drawn anew when the language changes.
  const t: Translate<Own> = (key, options) =>
    lookUpText(key, { lng: locale, ...options, ns: options?.ns ?? namespace });
  return {
    t,
    locale,
    language: LOCALE_META_BY_CODE[locale].appLanguage,
    isEn: locale === 'en',
    isRu: locale === 'ru',
  };
}

type PickText = (russian: string, english: string) => string;

const pickRussian: PickText = (russian) => russian;
const pickEnglish: PickText = (_russian, english) => english;

/** Picks one of two texts. Every language but Russian counts as English here. */
export function useL(): { lang: LocaleCode; isEn: boolean; L: PickText } {
  const lang = useSyncExternalStore(subscribeToLocale, getActiveLocale);
  const isEn = lang !== 'ru';
  return { lang, isEn, L: isEn ? pickEnglish : pickRussian };
}
