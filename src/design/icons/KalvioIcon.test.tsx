/*
 * Checks how an icon is resolved: picture or glyph, which glyph stands in for a missing one, and
 * what a screen reader hears. The tests tell the two forms apart by the stroked path, which only a
 * glyph has. Theme and language are set explicitly, since both change the result.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { lightPalette } from '../palettes';
import { KalvioThemeProvider } from '../theme';
import { VkIdBrandLogo, YandexIdBrandLogo } from './brandLogos';
import { KalvioIcon, type KalvioIconProps } from './KalvioIcon';
import { KALVIO_ICON_REGISTRY } from './registry';

beforeEach(() => {
  syncI18nLocale('en');
});

/**
 * The theme is a parameter because some icons turn flat in the dark only.
 */
const draw = (props: KalvioIconProps, theme: 'light' | 'dark' = 'light') => (
  <KalvioThemeProvider initialPreference={theme}>
    <KalvioIcon {...props} />
  </KalvioThemeProvider>
);
/**
 * Null means that a picture is drawn. Both forms carry the role img, so the role alone would not
 * tell.
 */
const strokes = () => screen.getByRole('img').querySelector('path[stroke]')?.getAttribute('d') ?? null;
/**
 * Joined without a separator, just as the icon joins its strokes, so the two strings can be
 * compared directly.
 */
const glyphOf = (id: string) => KALVIO_ICON_REGISTRY[id]?.strokes.join('');

describe('choice between picture and glyph', () => {
  // The sizes sit on both sides of each limit: 20 and 21 for the small controls, 24 and 25 for the
  // icons that are flat in the dark. The last case asks for a picture where there is none and gets
  // the glyph.
  const cases: [KalvioIconProps, 'light' | 'dark', 'glyph' | 'picture'][] = [
    [{ name: 'sys-confirm', size: 20 }, 'light', 'glyph'],
    [{ name: 'sys-confirm', size: 21 }, 'light', 'picture'],
    [{ name: 'sys-confirm', size: 20, appearance: '3d' }, 'light', 'picture'],
    [{ name: 'sys-back', size: 24 }, 'light', 'picture'],
    [{ name: 'sys-back', size: 24 }, 'dark', 'glyph'],
    [{ name: 'sys-back', size: 25 }, 'dark', 'picture'],
    [{ name: 'nav-home', appearance: 'glyph' }, 'light', 'glyph'],
    [{ name: 'sched-morning', appearance: '3d' }, 'light', 'glyph'],
  ];
  it.each(cases)('%j in the %s theme is a %s', (props, theme, expected) => {
    render(draw(props, theme));
    expect(strokes() ? 'glyph' : 'picture').toBe(expected);
  });
});

// A key without its own glyph takes that of its family or the help sign, but keeps its own name as
// label. The key "constructor" guards against finding a property that plain objects inherit.
it.each([
  ['fam-pet-cat', 'fam-pet', 'fam-pet-cat'],
  ['fam-group-two-children', 'fam-group', 'fam-group-two-children'],
  ['sys-eye', 'sys-help', 'sys-eye'],
  ['no-such-icon', 'sys-help', 'no-such-icon'],
  ['constructor', 'sys-help', 'constructor'],
  ['sys-chevron-right-glyph', 'sys-chevron-right', 'Открыть'],
  ['status-taken', 'status-taken', 'Принято'],
])('as a glyph %s is drawn like %s and called %s', (name, drawnLike, label) => {
  render(draw({ name, appearance: 'glyph' }));
  expect(strokes()).toBe(glyphOf(drawnLike));
  expect(screen.getByRole('img', { name: label }).dataset.testid).toBe(`kalvio-icon-${name}`);
});

it('calls the left chevron by the word of the current language', () => {
  render(draw({ name: 'sys-chevron-left' }));
  expect(screen.getByRole('img', { name: 'Previous' })).toBeTruthy();
  // The language changes while the icon is mounted, so the label must follow without a new mount.
  act(() => {
    syncI18nLocale('ru');
  });
  expect(screen.queryByRole('img', { name: 'Previous' })).toBeNull();
});

it('draws the glyph once the picture fails, and tries again after another key', () => {
  const { rerender } = render(draw({ name: 'nav-home' }));
  expect(strokes()).toBeNull();
  // The DOM here loads no pictures, so the failure is sent by hand.
  fireEvent.error(screen.getByRole('img'));
  expect(strokes()).toBe(glyphOf('nav-home'));
  // The detour matters: the failure is remembered per mounted icon, and another key mounts a new
  // one. Drawing nav-home again directly would keep the glyph.
  rerender(draw({ name: 'nav-family' }));
  rerender(draw({ name: 'nav-home' }));
  expect(strokes()).toBeNull();
});

it('tints an active glyph only, and keeps its dots either way', () => {
  // Lists the fills in drawing order, tint before dots; the stroked path has no fill of its own
  // and drops out.
  const fills = () =>
    [...screen.getByRole('img').querySelectorAll('path[fill]')].map((path) => path.getAttribute('fill'));
  const { rerender } = render(draw({ name: 'nav-home', appearance: 'glyph', duotoneColor: '#ABCDEF' }));
  // A duotone colour alone brings no tint: without active just the dots remain, in the resting
  // ink.
  expect(fills()).toEqual([lightPalette.onSurfaceVariant]);
  rerender(draw({ name: 'nav-home', appearance: 'glyph', active: true }));
  expect(fills()).toEqual([lightPalette.primarySoft, lightPalette.primary]);
});

it('writes the sign-in marks in the letters of the language', () => {
  render(
    <>
      <YandexIdBrandLogo />
      <VkIdBrandLogo />
    </>,
  );
  expect(screen.getByRole('img', { name: 'Yandex ID' }).textContent).toBe('Y');
  expect(screen.getByRole('img', { name: 'VK ID' }).textContent).toBe('VK');
  act(() => {
    syncI18nLocale('ru');
  });
  // Found by its text, as the accessible name may change with the language too.
  expect(screen.getByText('Я')).toBeTruthy();
});
