/*
 * Pins how loose locale text narrows to one of four languages, and what stands in when nothing
 * matches: null from the normaliser, a fallback from the functions built on it, English for a
 * device.
 */
import { expect, it } from 'vitest';
import { detectDeviceLocale } from './deviceLocale';
import { appLanguageToLocale, getLocaleMeta, localeToAppLanguage, normalizeToAppLocale } from './languages';

// "constructor" would find an inherited member if the aliases were looked up in a plain object
// instead of a Map.
it.each([
  ['ru_RU', 'ru'],
  [' EN-gb ', 'en'],
  ['by', 'be'],
  ['BE', 'be'],
  ['KZ', 'kk'],
  ['kk-Cyrl-KZ', 'kk'],
  ['uk-UA', null],
  ['', null],
  ['constructor', null],
  [null, null],
  [7, null],
])('%j means the language %j', (value, locale) => {
  expect(normalizeToAppLocale(value)).toBe(locale);
});

it('falls back to English, or to what the caller says', () => {
  expect(appLanguageToLocale(null)).toBe('en');
  expect(appLanguageToLocale('xx', 'ru')).toBe('ru');
  expect(localeToAppLanguage('kz')).toBe('KK');
  expect(localeToAppLanguage('xx')).toBe('EN');
  expect(getLocaleMeta('zz')).toMatchObject({ code: 'en', decimalSeparator: '.', dateOrder: 'mdy' });
});

it.each([
  [['uk-UA', 'kk_KZ'], 'kk'],
  [['de-DE', 'ru-RU'], 'ru'],
  [['de-DE'], 'en'],
  [[], 'en'],
])('a device that prefers %j gets %s', (candidates, locale) => {
  expect(detectDeviceLocale(candidates)).toBe(locale);
});
