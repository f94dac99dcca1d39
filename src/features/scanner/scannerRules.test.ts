/*
 * Checks two choices by tables of cases: which picture size is taken, and which medication form
 * stands for a text.
 */
import { expect, it } from 'vitest';
import { toSafeMedicationForm } from './medicationForm';
import { pickOptimalOcrPictureSize } from './pictureSize';

// In the second case 1600 and 960 are both 320 away from 1280; the sort is stable, so the first
// listed wins.
it.each([
  ['the nearest to 1280', ['640x480', '1280x720', '1920x1080', '3840x2160'], '1280x720'],
  ['the first of two that are equally near', ['1600x1200', '960x720'], '1600x1200'],
  ['one held upright', ['640x480', '1080x1920'], '1080x1920'],
  ['the middle one', ['320x240', '4000x3000', '640x480'], '640x480'],
  ['the larger of two in the middle', ['4000x3000', '320x240', '2560x1440', '640x480'], '2560x1440'],
  ['none that cannot be read', ['1280X720', '1280 x 720', 'Photo'], undefined],
  ['none of none', [], undefined],
])('takes photos in %s', (_, sizes, expected) => {
  expect(pickOptimalOcrPictureSize(sizes)).toBe(expected);
});

// Only the exact spelling counts; other case, a plural, '' and undefined give TABLET.
it.each([
  ['CAPSULE', 'CAPSULE'],
  ['capsule', 'TABLET'],
  ['CAPSULES', 'TABLET'],
  ['', 'TABLET'],
  [undefined, 'TABLET'],
])('takes the form %j for a %s', (form, expected) => {
  expect(toSafeMedicationForm(form)).toBe(expected);
});
