/*
 * Holds the picture table, the picture folder and the glyph registry to one another, so that an
 * icon added in one place and forgotten in another fails here. The pictures are compared by path,
 * the glyphs by count, id prefix and the exact list of those without a picture. The folder is read
 * relative to the working directory, so the tests have to run from the project root.
 */
import { readdirSync } from 'node:fs';
import path from 'node:path';
import { expect, it } from 'vitest';
import { getKalvioPngAsset, KALVIO_PNG_ASSETS } from './iconPictures';
import { ALL_KALVIO_ICONS, KALVIO_ICON_REGISTRY } from './registry';

/**
 * Repeats the prefixes that IconCategory gives only in its comments; a new category needs a line
 * here too.
 */
const PREFIXES = {
  navigation: 'nav-',
  medication_form: 'form-',
  schedule: 'sched-',
  status: 'status-',
  family: 'fam-',
  system: 'sys-',
};

it('shows every drawn picture under the key that is its name', () => {
  // The recursive listing also returns the folders themselves; the pattern keeps only PNG files
  // below a folder that starts with two digits and a hyphen. Separators are made uniform so that
  // the paths compare equal on Windows.
  const drawn = readdirSync('assets/icons-3d', { recursive: true, encoding: 'utf8' })
    .filter((file) => /^\d\d-.*\.png$/.test(file))
    .map((file) => file.replaceAll(path.sep, '/'));
  // In the tests an imported picture is expected to be its path as a string, not an image source
  // of the running app.
  const shown = Object.entries(KALVIO_PNG_ASSETS).map(([key, source]) => {
    // The slash before the key makes it match the whole file name: without it, 'schedule' would
    // also accept nav-schedule.png.
    expect(String(source)).toMatch(new RegExp(`/${key}\\.png$`));
    return String(source).replace('/assets/icons-3d/', '');
  });
  // Both sides are sorted because the table and the folder have different orders. Equality works
  // both ways: a file without an entry fails as well as a file that two keys show.
  expect(shown.sort()).toEqual(drawn.sort());
  // The count has to be raised with each picture added; it also notices a file lost together with
  // its entry.
  expect(drawn).toHaveLength(138);
});

it('gives the chevrons the picture of their own', () => {
  expect(getKalvioPngAsset('sys-chevron-right')).toBe(KALVIO_PNG_ASSETS['sys-chevron-right-glyph']);
  // This key has no entry of its own, so only the redirect can answer it.
  expect(getKalvioPngAsset('sys-chevron-left')).toBe(KALVIO_PNG_ASSETS['sys-chevron-left-glyph']);
  expect(getKalvioPngAsset('sched-morning')).toBeNull();
  // An inherited property name must not pass for a picture.
  expect(getKalvioPngAsset('constructor')).toBeNull();
});

it('holds 88 glyphs, each of its own id and category', () => {
  expect(ALL_KALVIO_ICONS).toHaveLength(88);
  // An object holds a key once, so icons sharing an id would leave fewer keys than icons.
  expect(Object.keys(KALVIO_ICON_REGISTRY)).toHaveLength(88);
  // The id as second argument names the offending icon when the check fails.
  for (const { id, category } of ALL_KALVIO_ICONS) expect(id.startsWith(PREFIXES[category]), id).toBe(true);
});

it('has a glyph or a picture behind every fallback', () => {
  for (const id of ['sys-help', 'fam-pet', 'fam-group', 'sys-chevron-right'])
    expect(KALVIO_ICON_REGISTRY[id]).toBeDefined();
  // Lists exactly the glyphs that have to be drawn from strokes. Drawing a picture for one of
  // them, or adding a glyph without a picture, means changing the list, which stays in sorted
  // order. 'sys-chevron-left' is not in it, as the lookup redirects that key to a picture.
  expect(
    ALL_KALVIO_ICONS.filter(({ id }) => !getKalvioPngAsset(id))
      .map(({ id }) => id)
      .sort(),
  ).toEqual([
    'sched-after-meal',
    'sched-afternoon',
    'sched-before-meal',
    'sched-course-start',
    'sched-dosage',
    'sched-evening',
    'sched-morning',
    'sched-night',
    'sched-with-meal',
    'status-cancelled',
    'status-completed',
    'sys-refresh',
    'sys-sort',
  ]);
});
