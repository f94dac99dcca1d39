import { describe, expect, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { ReleaseNotesSource } from '@/domain/records/release';
import {
  extractOtaReleaseNotesFromManifest,
  getEmbeddedReleaseNotes,
  isLocalizedEntryNonEmpty,
  lookupLocalizedEntry,
  normalizeChangelogItems,
  resolveReleaseNotes,
} from './releaseNotes';

test.each<[items: unknown, notes: string | null | undefined, expected: string[]]>([
  [
    ['• Fixed sync', 'fixed sync', ' ', 5, null, '12) Offline mode', '✔ Done'],
    '',
    ['Fixed sync', 'Offline mode', 'Done'],
  ],
  [
    ['• • text', '--- dashes', '1. one', '1.5 times faster'],
    '',
    ['• text', 'dashes', 'one', '1.5 times faster'],
  ],
  [['•', ' ', 7], 'From the notes', ['From the notes']],
  [[], 'faster start; new icons;  ; fixes', ['Faster start', 'New icons', 'Fixes']],
  [null, '- faster start; really\r\n\r\n- new icons\nNew icons', ['faster start; really', 'new icons']],
  ['text', 'one text, unchanged', ['one text, unchanged']],
  [undefined, ' ', []],
  [{}, null, []],
])('%o with the notes %o', (items, notes, expected) =>
  expect(normalizeChangelogItems(items, notes)).toEqual(expected),
);

test.each([
  [{ releaseTitle: 'x' }, true],
  [{ title: 'x' }, true],
  [{ releaseTitle: ' ', title: 'hidden by the empty one' }, false],
  [{ summary: 2 }, true],
  [{ changelog: ['•', 'x'] }, true],
  [{ changelog: ['•', 5] }, false],
  [{ notes: { toString: 5 } }, false],
  [['x'], false],
  ['x', false],
  [null, false],
])('%o says something: %o', (entry, expected) => expect(isLocalizedEntryNonEmpty(entry)).toBe(expected));

test('a language is found under any of its names, its own code first', () => {
  const entry = (title: string) => ({ title });
  expect(lookupLocalizedEntry({ 'en-US': entry('a'), EN: entry('b') }, 'en')).toEqual(entry('a'));
  expect(lookupLocalizedEntry({ en_GB: entry('a'), en: entry('b') }, 'en')).toEqual(entry('b'));
  expect(lookupLocalizedEntry({ en: entry(' '), EN: entry('b') }, 'en')).toEqual(entry('b'));
  expect(lookupLocalizedEntry({ by: entry('a') }, 'be')).toEqual(entry('a'));
  for (const localized of [{ en: 5, fr: entry('a') }, [], null, 'en']) {
    expect(lookupLocalizedEntry(localized, 'en')).toBeNull();
  }
});

describe('notes in a language', () => {
  const ru = { releaseTitle: 'Весна', notes: 'Быстрее', changelog: ['Раз'] };
  const en = { title: 'Spring', summary: 'Faster', changelog: ['One'] };

  test.each<[language: string, localized: ReleaseNotesSource['localized'], expected: (string | undefined)[]]>(
    [
      ['RU', { en }, ['Весна', 'Быстрее', 'Раз']],
      ['en', { en }, ['Spring', 'Faster', 'One']],
      ['en', {}, ['Весна', 'Быстрее', 'Раз']],
      ['KK', { en }, ['Spring', 'Faster', 'One']],
      ['be', { en, be: { title: 'Вясна' } }, ['Вясна', 'Faster', 'One']],
      ['be', { en, be: { notes: 'Хутчэй' } }, ['Spring', 'Хутчэй', 'Хутчэй']],
      ['be', { be: { title: 'Вясна' } }, ['Вясна', 'Быстрее', 'Раз']],
      ['be', { en: { title: 'Spring' }, be: { changelog: ['Адзін'] } }, ['Spring', undefined, 'Адзін']],
      ['xx', { en }, ['Spring', 'Faster', 'One']],
    ],
  )('%s of %o', (language, localized, expected) => {
    const notes = resolveReleaseNotes({ ...ru, localized }, language);
    expect([notes?.title, notes?.summary, ...(notes?.items ?? [])]).toEqual(expected);
    expect(notes?.rawNotes).toBe(notes?.summary);
  });

  test('without a language asked for, in the current one', () => {
    syncI18nLocale('en');
    expect(resolveReleaseNotes({ ...ru, localized: { en } }, ' ')?.title).toBe('Spring');
    expect(getEmbeddedReleaseNotes()).toMatchObject({
      title: 'Whole packs and calmer updates',
      versionCode: 41,
    });
    expect(getEmbeddedReleaseNotes('KK')?.items).toHaveLength(3);
    expect(getEmbeddedReleaseNotes('RU')?.title).toMatch(/^Целые/);
  });

  test('the version is told where it is one', () => {
    const versions = [41, 0, -1, '41' as never].map((versionCode) =>
      resolveReleaseNotes({ ...ru, versionCode }),
    );
    expect(versions.map((notes) => notes?.versionCode)).toEqual([41, undefined, undefined, undefined]);
    expect(resolveReleaseNotes({ ...ru, versionName: ' 2.4 ', publishedAt: ' ' })).toMatchObject({
      versionName: '2.4',
    });
  });

  test('there are none where nothing is said anywhere', () => {
    const source = {
      releaseTitle: ' ',
      changelog: ['•'],
      versionName: '2.4',
      localized: { en: { notes: '' } },
    };
    expect(resolveReleaseNotes(source, 'en')).toBeNull();
  });
});

describe('the manifest of an over-the-air update', () => {
  test('an entry of our own comes before what the build says', () => {
    const manifest = {
      createdAt: '2025-03-03',
      metadata: { releaseTitle: 'from metadata', releaseNotes: 'from metadata' },
      extra: {
        kalvioRelease: { title: ' ', summary: 'ours', changelog: ['One'], localized: [], versionCode: 42 },
        expoClient: { version: '2.4.0', releaseNotes: 'from the build' },
      },
    };
    expect(extractOtaReleaseNotesFromManifest(manifest, 'en')).toEqual({
      title: 'from metadata',
      summary: 'ours',
      items: ['One'],
      rawNotes: 'ours',
      versionName: '2.4.0',
      versionCode: 42,
      publishedAt: '2025-03-03',
    });
  });

  test('the notes of the build alone are enough', () => {
    const manifest = { extra: { expoClient: { releaseNotes: 'faster; calmer' } } };
    expect(extractOtaReleaseNotesFromManifest(manifest, 'en')).toMatchObject({
      summary: 'faster; calmer',
      items: ['Faster', 'Calmer'],
    });
  });

  test.each([
    [{ id: 'x', createdAt: '2025-03-03' }],
    [{ extra: 'x', metadata: [] }],
    [{ extra: { kalvioRelease: 'x', expoClient: null } }],
    [[]],
    ['x'],
    [null],
    [undefined],
  ])('%o has none', (manifest) => expect(extractOtaReleaseNotesFromManifest(manifest)).toBeNull());
});
