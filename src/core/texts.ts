import i18next from 'i18next';
import { i18nResources } from './catalogues';
import { detectDeviceLocale } from './deviceLocale';
import { appLanguageToLocale, DEFAULT_LOCALE, type LocaleCode } from './languages';
import { pluralForm } from './plurals';
import type { TextKey, TextNamespace } from './textKeys';

/** In the order in which the catalogues are listed everywhere. */
export const I18N_NAMESPACES: readonly TextNamespace[] = [
  'common',
  'notifications',
  'store',
  'platform',
  'safety',
  'report',
  'ui',
  'auth',
  'today',
  'cabinet',
  'family',
  'profile',
];

export interface TextOptions<Namespace extends TextNamespace = TextNamespace> {
  ns?: Namespace;
  /** Any form of a language. The current language stays as it is. */
  lng?: string | null;
  /** Chooses the plural form, and fills {{count}}. */
  count?: number;
  /** What to say when there is no such text. Without it, that is the key. */
  defaultValue?: string;
  /** The values of the text's placeholders. They are inserted as they are. */
  [placeholder: string]: string | number | null | undefined;
}

// A reload of this module while developing keeps the runtime, and with it the current language.
if (!i18next.isInitialized) {
  i18next.init({
    resources: i18nResources satisfies Record<LocaleCode, Record<TextNamespace, object>>,
    ns: I18N_NAMESPACES,
    defaultNS: 'common',
    lng: detectDeviceLocale(),
    fallbackLng: DEFAULT_LOCALE,
    // Every text can be looked up as soon as this module is loaded.
    initAsync: false,
    interpolation: { escapeValue: false },
  });
}

/**
 * The look-up behind `tCore` and `useAppTranslation`, which check the key: call one of them, with
 * `isTextKey` where the key is known only at run time.
 */
export function lookUpText(
  key: string,
  { ns = 'common', lng, count, defaultValue, ...values }: TextOptions,
): string {
  const locale = lng === undefined ? getActiveLocale() : appLanguageToLocale(lng);
  if (count === undefined && Object.keys(values).length === 0) {
    // Most texts have nothing to fill in, and a screen asks for hundreds: this way takes a sixth of the time.
    const text: unknown = i18next.getResource(locale, ns, key);
    if (typeof text === 'string') return text;
  }
  const options = {
    ...values,
    ns,
    lng: locale,
    nest: false,
    ...(defaultValue !== undefined && { defaultValue }),
  };
  if (count === undefined) return String(i18next.t(key, options));
  // The count goes in as text, so that the runtime leaves the choice of the plural form to us. The last
  // key of the list is the one that it gives back when none is there.
  return String(
    i18next.t([`${key}_${pluralForm(locale, count)}`, `${key}_other`, key], {
      ...options,
      count: String(count),
    }),
  );
}

/** Gives a text outside components, in the current language unless `lng` names another. */
export function tCore<Namespace extends TextNamespace = 'common'>(
  key: TextKey<Namespace>,
  options: TextOptions<Namespace> = {},
): string {
  return lookUpText(key, options);
}

/**
 * Tells whether a text known only at run time (a code from the server, say) is a key, so that it can be
 * looked up like the others:
 *
 *     const key = `errors.${code}`;
 *     isTextKey('platform', key) ? tCore(key, { ns: 'platform' }) : message
 */
export function isTextKey<Namespace extends TextNamespace>(
  namespace: Namespace,
  key: string,
): key is TextKey<Namespace> {
  return (
    i18next.exists(key, { ns: namespace, lng: DEFAULT_LOCALE, returnObjects: false }) ||
    i18next.exists(`${key}_other`, { ns: namespace, lng: DEFAULT_LOCALE })
  );
}

export function getActiveLocale(): LocaleCode {
  return appLanguageToLocale(i18next.language);
}

/** Makes the language the current one, and gives its locale code. All texts are loaded, so it holds at once. */
export function syncI18nLocale(value: unknown): LocaleCode {
  const locale = appLanguageToLocale(value);
  if (i18next.language !== locale) void i18next.changeLanguage(locale);
  return locale;
}

/** Calls back whenever the current language has changed, until the returned function is called. */
export function subscribeToLocale(onChange: () => void): () => void {
  i18next.on('languageChanged', onChange);
  return () => i18next.off('languageChanged', onChange);
}
