/*
 * Checks that a medication form gets the colours of its family, and that texts stay readable in
 * both themes. For the second, `textPairs` lists which colour is drawn on which fill, `contrast`
 * mixes a translucent fill with the canvas before it compares luminances, and the last test
 * collects the pairs below their limit. Apart from the navigation accents the pairs are listed by
 * hand, so a new colour role is measured only once it is added there.
 */
import { describe, expect, it } from 'vitest';
import { darkPalette, getMedicationFormColors, lightPalette, type Palette } from './palettes';

describe('getMedicationFormColors', () => {
  it.each([
    ['capsule', 'capsule'],
    ['DROPS', 'drops'],
    ['Inhaler', 'spray'],
    ['PATCH', 'ointment'],
    ['SOLUTION', 'syrup'],
    ['SUPPOSITORY', 'injection'],
    ['VITAMINS', 'consumable'],
    ['TABLET', 'tablet'],
    ['CHEWING_GUM', 'tablet'],
    ['', 'tablet'],
  ] as const)('%s belongs to the family %s', (form, family) => {
    // `toBe` asks for the palette's own record, not an equal copy. `CHEWING_GUM` and the empty
    // form have no entry and so end at the tablet.
    expect(getMedicationFormColors(darkPalette, form)).toBe(darkPalette.medicationForms[family]);
  });
});

type Channels = [red: number, green: number, blue: number];

function parse(color: string): { channels: Channels; alpha: number } {
  // The digit pairs start at 1, 3 and 5, so `#005050` gives 0, 80, 80 and alpha falls back to 1.
  // From `rgba(0, 80, 80, 0.13)` the numbers come out in order, alpha last.
  const [red, green, blue, alpha = 1] = color.startsWith('#')
    ? [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16))
    : (color.match(/[\d.]+/g) ?? []).map(Number);
  return { channels: [red, green, blue], alpha };
}

function luminance(channels: Channels): number {
  const [red, green, blue] = channels.map((channel) => {
    const share = channel / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** Contrast as WCAG defines it, of a text on a fill that lets `behind` shine through. */
function contrast(text: string, fill: string, behind: string): number {
  const [below, above] = [parse(behind).channels, parse(fill)];
  // In the light theme the red of `cardFill` over `canvasMid` becomes 255 * 0.84 + 243 * 0.16 =
  // 253.08. The alpha of the text and of `behind` is not looked at, so both must be opaque.
  const mixed = above.channels.map(
    (channel, index) => channel * above.alpha + below[index] * (1 - above.alpha),
  );
  // The lower luminance comes first, so the ratio is at least 1 whichever of the two is the
  // darker.
  const [dark, light] = [luminance(parse(text).channels), luminance([mixed[0], mixed[1], mixed[2]])].sort(
    (a, b) => a - b,
  );
  return (light + 0.05) / (dark + 0.05);
}

/** Every text colour on every fill it is drawn on. */
function textPairs(palette: Palette): [name: string, text: string, fill: string][] {
  const { glass } = palette;
  const fills = {
    background: palette.background,
    surfaceLowest: palette.surfaceLowest,
    surfaceLow: palette.surfaceLow,
    surfaceContainer: palette.surfaceContainer,
    surfaceHigh: palette.surfaceHigh,
    cardFill: glass.cardFill,
    cardSubtleFill: glass.cardSubtleFill,
    panelFallbackFill: glass.panelFallbackFill,
    hero3dFill: glass.hero3dFill,
    denseBadgeFill: glass.denseBadgeFill,
  };
  const onAnyFill = [
    'onSurface',
    'onSurfaceVariant',
    'primary',
    'error',
    'outline',
    'success',
    'warning',
    'info',
    'secondary',
    'tertiary',
  ] as const;
  const onTheirOwn = [
    ['onPrimary', 'primary'],
    ['onSecondary', 'secondary'],
    ['onTertiary', 'tertiary'],
    ['onSuccess', 'success'],
    ['onWarning', 'warning'],
    ['onError', 'error'],
    ['onPrimaryContainer', 'primaryContainer'],
    ['onSecondaryContainer', 'secondaryContainer'],
    ['onTertiaryContainer', 'tertiaryContainer'],
    ['onSuccessContainer', 'successContainer'],
    ['onWarningContainer', 'warningContainer'],
    ['onErrorContainer', 'errorContainer'],
    ['onInfoContainer', 'infoContainer'],
    ['inverseOnSurface', 'inverseSurface'],
    ['inversePrimary', 'inverseSurface'],
    ['primary', 'primarySoft'],
  ] as const;
  return [
    ...onAnyFill.flatMap((text) =>
      Object.entries(fills).map(([name, fill]): [string, string, string] => [
        `${text} on ${name}`,
        palette[text],
        fill,
      ]),
    ),
    ...onTheirOwn.map(([text, fill]): [string, string, string] => [
      `${text} on ${fill}`,
      palette[text],
      palette[fill],
    ]),
    ...Object.entries(palette.navAccents).flatMap(([name, accent]): [string, string, string][] => [
      [`${name} label`, accent.fg, glass.panelFallbackFill],
      [`${name} label on its pill`, accent.pillFg, accent.pill],
    ]),
  ];
}

/** Colours of lines and icons that also serve for a placeholder or a short label; they reach 3:1. */
const linesInLight = /^(outline|info) on |^history label$/;

describe('contrast of texts', () => {
  it.each([lightPalette, darkPalette])('$mode', (palette) => {
    const canvas = palette.glass.canvasMid;
    const weak = textPairs(palette).filter(([name, text, fill]) => {
      // `history label on its pill` does not match the pattern, which ends right after `label`,
      // and so needs 4.5.
      const least = palette.mode === 'light' && linesInLight.test(name) ? 3 : 4.5;
      return contrast(text, fill, canvas) < least;
    });
    expect(weak).toEqual([]);
  });
});
