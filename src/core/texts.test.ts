/*
 * Runs the text look-up against the real catalogues and the shared i18next runtime: switching and
 * overriding the language, plural forms, placeholders and keys. The current language is state that
 * all these tests share, so each starts from English. Expected texts are the catalogues' own
 * words, so rewording them there breaks these tests.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import type { LocaleCode } from './languages';
import { pluralForm } from './plurals';
import { getActiveLocale, isTextKey, subscribeToLocale, syncI18nLocale, tCore } from './texts';

beforeEach(() => {
  syncI18nLocale('en');
});

describe('the current language', () => {
  it('changes at once, and tells who listens only about changes', () => {
    const heard: LocaleCode[] = [];
    // Reading the locale inside the callback shows that it is new already when listeners are told.
    const stop = subscribeToLocale(() => heard.push(getActiveLocale()));
    expect(syncI18nLocale('BE')).toBe('be');
    expect(tCore('defaults.you')).toBe('Вы');
    // "be-BY" means the language already set, so nothing is heard; undefined then leads back to
    // English.
    syncI18nLocale('be-BY');
    expect(syncI18nLocale(undefined)).toBe('en');
    stop();
    syncI18nLocale('ru');
    expect(heard).toEqual(['be', 'en']);
  });

  it('stays while a text is taken in another one', () => {
    expect(tCore('defaults.you', { lng: 'KK' })).toBe('Сіз');
    expect(tCore('defaults.you', { lng: 'unknown' })).toBe('You');
    expect(getActiveLocale()).toBe('en');
  });
});

describe('plural forms', () => {
  // Teens, hundreds, negatives and fractions are where the East Slavic rule branches: 11 is "many"
  // though 21 is "one".
  const counts = [
    0, 1, 2, 4, 5, 11, 12, 14, 20, 21, 22, 25, 100, 101, 102, 111, 112, 1001, -1, -2, 0.5, 1.5, 2.5,
  ];

  it.each(['ru', 'en', 'be', 'kk'] as const)('follow the rules of %s', (locale) => {
    const rules = new Intl.PluralRules(locale);
    expect(counts.map((count) => pluralForm(locale, count))).toEqual(
      counts.map((count) => rules.select(count)),
    );
  });

  it.each([
    ['en', 1, '1 pack'],
    ['en', 3, '3 packs'],
    ['ru', 1, '1 упаковка'],
    ['ru', 3, '3 упаковки'],
    ['ru', 11, '11 упаковок'],
    ['ru', 1.5, '1,5 упаковки'],
  ])('%s %d: %s', (lng, count, text) => {
    expect(tCore('packs.count', { lng, count })).toBe(text);
  });

  it('leave a text that has only one form alone', () => {
    // No plural form is found for this key, so the look-up falls through to the plain key and
    // still fills in the count.
    expect(tCore('labels.careRepeat.everyNDays', { count: 3 })).toBe('Every 3 days');
  });
});

it('inserts values as they are', () => {
  // Parts of this value would change if it were escaped, filled in a second time or read as a
  // replacement pattern.
  const value = '<b>&"\'/ {{times}} $t(defaults.you) $&';
  expect(tCore('schedule.daily', { times: value })).toBe(`Daily · ${value}`);
  expect(tCore('schedule.daily', { times: null })).toBe('Daily · ');
  expect(tCore('schedule.daily')).toBe('Daily · {{times}}');
});

describe('keys', () => {
  it('are built from enumeration values', () => {
    // The annotation keeps the literal types; with plain strings the built keys would not compile.
    const forms: ('TABLET' | 'SYRUP')[] = ['TABLET', 'SYRUP'];
    expect(forms.map((form) => tCore(`labels.forms.${form}`))).toEqual(['Tablets', 'Syrup']);
  });

  it('must exist, or the call does not compile', () => {
    // @ts-expect-error: no catalogue has it
    expect(tCore('defaults.nobody')).toBe('defaults.nobody');
    // @ts-expect-error: it belongs to the namespace "common"
    expect(tCore('defaults.you', { ns: 'platform' })).toBe('defaults.you');
    // @ts-expect-error: the way to an unknown text is to say what stands in for it
    expect(tCore('defaults.nobody', { count: 2, defaultValue: '{{count}} of us' })).toBe('2 of us');
  });

  it('that are known only at run time are checked first', () => {
    // A counted key is found through its "_other" form.
    expect(isTextKey('common', 'packs.count')).toBe(true);
    expect(isTextKey('common', 'defaults.you')).toBe(true);
    // "defaults" leads to a group of texts, not to a string.
    expect(isTextKey('common', 'defaults')).toBe(false);
    expect(isTextKey('platform', 'defaults.you')).toBe(false);
  });
});

it.each([
  ['en', '3.5'],
  ['ru', '3,5'],
  ['kk', '3,5'],
])('a fraction in a text is written as %s writes it', (lng, written) => {
  const values = { remaining: 3.5, unit: '', days: 2 };
  expect(tCore('inbox.cabinet.lowStockDaysBody', { ns: 'notifications', lng, ...values })).toContain(written);
});
