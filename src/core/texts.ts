import i18next from 'i18next';
import { i18nResources } from './catalogues';
import { detectDeviceLocale } from './deviceLocale';
import { appLanguageToLocale, DEFAULT_LOCALE, LOCALE_META_BY_CODE, type LocaleCode } from './languages';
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
  /** The values of the text's placeholders. They are inserted as they are, a fraction with the language's separator. */
  [placeholder: string]: string | number | null | undefined;
}

// A reload of this module while developing keeps the runtime, and with it the current language.
if (!i18next.isInitialized) {
  i18next.init({
    resources: i18nResources satisfies Record<LocaleCode, Record<TextNamespace, object>>,
    ns: I18N_NAMESPACES,
    lng: detectDeviceLocale(),
    // Every text can be looked up as soon as this module is loaded.
    initAsync: false,
  });
}

/**
 * The look-up behind `tCore` and `useAppTranslation`, which check the key: call one of them, with
 * `isTextKey` where the key is known only at run time.
 *
 * The runtime keeps the texts. Choosing the plural form and filling in the values is done here: its own way takes
 * several times as long, and a screen or a reminder plan asks for hundreds of texts.
 */
export function lookUpText(key: string, options: TextOptions): string {
  const { ns = 'common', lng, count, defaultValue } = options;
  const locale = lng === undefined ? getActiveLocale() : appLanguageToLocale(lng);
  const counted =
    count === undefined
      ? null
      : (findText(locale, ns, `${key}_${pluralForm(locale, count)}`) ?? findText(locale, ns, `${key}_other`));
  return fillIn(counted ?? findText(locale, ns, key) ?? defaultValue ?? key, options, locale);
}

const knownTexts = new Map<string, string | null>();

/** What a language lacks is said in English. Texts never change, so each is looked for once. */
function findText(locale: LocaleCode, ns: TextNamespace, key: string): string | null {
  const path = `${locale}/${ns}/${key}`;
  let text = knownTexts.get(path);
  if (text === undefined) {
    text = ownText(locale, ns, key) ?? ownText(DEFAULT_LOCALE, ns, key);
    knownTexts.set(path, text);
  }
  return text;
}

function ownText(locale: LocaleCode, ns: TextNamespace, key: string): string | null {
  const found: unknown = i18next.getResource(locale, ns, key);
  return typeof found === 'string' ? found : null;
}

/** A placeholder that is given no value stays. */
function fillIn(text: string, values: TextOptions, locale: LocaleCode): string {
  return text.replace(/{{(\w+)}}/g, (placeholder, name) => {
    if (!(name in values)) return placeholder;
    const value = values[name] ?? '';
    return typeof value === 'number'
      ? String(value).replace('.', LOCALE_META_BY_CODE[locale].decimalSeparator)
      : value;
  });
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
  return [key, `${key}_other`].some((name) => findText(DEFAULT_LOCALE, namespace, name) !== null);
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
