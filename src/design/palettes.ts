// The colours of the two themes. A colour is drawn as it stands here: `#RRGGBB` or `rgba(R, G, B, A)`.

import { codeWord } from '@/domain/records/storedTexts';

/**
 * The roles that lie directly on a palette. `Palette` demands a string for each, so a role added
 * here does not compile until both themes give it a colour. A name with `on` is the text for the
 * fill named after it, as `onPrimary` for `primary`; `primarySoft` has no such partner and carries
 * `primary` itself.
 */
type ColorRole =
  | 'primary'
  | 'onPrimary'
  | 'primaryContainer'
  | 'onPrimaryContainer'
  | 'primarySoft'
  | 'secondary'
  | 'onSecondary'
  | 'secondaryContainer'
  | 'onSecondaryContainer'
  | 'tertiary'
  | 'onTertiary'
  | 'tertiaryContainer'
  | 'onTertiaryContainer'
  | 'success'
  | 'onSuccess'
  | 'successContainer'
  | 'onSuccessContainer'
  | 'warning'
  | 'onWarning'
  | 'warningContainer'
  | 'onWarningContainer'
  | 'error'
  | 'onError'
  | 'errorContainer'
  | 'onErrorContainer'
  | 'info'
  | 'infoContainer'
  | 'onInfoContainer'
  | 'background'
  | 'surface'
  | 'surfaceDim'
  | 'surfaceBright'
  | 'surfaceLowest'
  | 'surfaceLow'
  | 'surfaceContainer'
  | 'surfaceHigh'
  | 'surfaceHighest'
  | 'surfaceVariant'
  | 'onSurface'
  | 'onSurfaceVariant'
  | 'outline'
  | 'outlineVariant'
  | 'inverseSurface'
  | 'inverseOnSurface'
  | 'inversePrimary'
  | 'scrim';

/**
 * Apart from the three canvas colours, `denseBadgeFill` and `focusRing`, these are translucent in
 * both themes, so what the user sees depends on what lies behind. In the dark theme the red of
 * `cardFill` over `canvasMid` is 25 * 0.88 + 15 * 0.12 = 23.8. `panelFallbackFill` is the more
 * opaque sibling of `panelFill`, and the one on which the contrast test measures texts.
 */
type GlassRole =
  | 'canvasStart'
  | 'canvasMid'
  | 'canvasEnd'
  | 'ambientGlowPrimary'
  | 'ambientGlowSecondary'
  | 'cardFill'
  | 'cardSubtleFill'
  | 'panelFill'
  | 'panelFallbackFill'
  | 'hero3dFill'
  | 'rimLight'
  | 'rimBorder'
  | 'topHighlight'
  | 'denseBadgeFill'
  | 'bevelHighlight'
  | 'bevelShadow'
  | 'focusRing';

/**
 * The keys of `navAccents`. A new destination needs an accent in both palettes, and the contrast
 * test then picks it up by itself.
 */
export type NavDestination = 'today' | 'cabinet' | 'family' | 'profile' | 'shopping' | 'history' | 'calendar';

export interface NavAccent {
  /**
   * Must be readable on `panelFallbackFill`, where the contrast test measures it.
   */
  fg: string;
  pill: string;
  /**
   * Is measured on `pill` alone, so the two have to be changed together.
   */
  pillFg: string;
  /**
   * Not covered by the contrast test, so no text should rely on it: it is pale in the light theme
   * and deep in the dark one.
   */
  duotone: string;
}

/**
 * Several forms share a family, as a spray and an inhaler do. A new form needs just a line in
 * `familyOfForm`; a new family also needs its three colours in both palettes.
 */
export type MedicationFormFamily =
  'tablet' | 'capsule' | 'drops' | 'spray' | 'ointment' | 'syrup' | 'injection' | 'consumable';

/**
 * `fill` lies between the other two in brightness, but the order turns round with the theme: in
 * the light one `bg` is the palest and `stroke` the darkest, in the dark one `bg` is the darkest
 * and `stroke` the palest.
 */
export interface MedicationFormColors {
  bg: string;
  fill: string;
  stroke: string;
}

/**
 * Everything is readonly because one object per theme is shared by all readers, and a write would
 * recolour each of them.
 */
export interface Palette extends Readonly<Record<ColorRole, string>> {
  readonly mode: 'light' | 'dark';
  readonly glass: Readonly<Record<GlassRole, string>>;
  readonly navAccents: Readonly<Record<NavDestination, Readonly<NavAccent>>>;
  readonly medicationForms: Readonly<Record<MedicationFormFamily, Readonly<MedicationFormColors>>>;
}

/**
 * Texts have to reach 4.5:1 here, but `outline`, `info` and the label of `history` get by with
 * 3:1. From `surfaceLowest` to `surfaceHighest` the surfaces grow darker. A change of `canvasMid`
 * also shifts the measured contrast on every translucent fill, not just the look of the canvas.
 */
export const lightPalette: Palette = {
  mode: 'light',
  primary: '#005050',
  onPrimary: '#FFFFFF',
  primaryContainer: '#006A6A',
  onPrimaryContainer: '#97E7E6',
  primarySoft: '#E0F2F1',
  secondary: '#4559A7',
  onSecondary: '#FFFFFF',
  secondaryContainer: '#DDE1FF',
  onSecondaryContainer: '#253B88',
  tertiary: '#70371A',
  onTertiary: '#FFFFFF',
  tertiaryContainer: '#8D4E2F',
  onTertiaryContainer: '#FFCFBA',
  success: '#146C2E',
  onSuccess: '#FFFFFF',
  successContainer: '#C4EED0',
  onSuccessContainer: '#072711',
  warning: '#8A5000',
  onWarning: '#FFFFFF',
  warningContainer: '#FFE0B2',
  onWarningContainer: '#2C1600',
  error: '#BA1A1A',
  onError: '#FFFFFF',
  errorContainer: '#FFDAD6',
  onErrorContainer: '#93000A',
  info: '#0284C7',
  infoContainer: '#E0F2FE',
  onInfoContainer: '#0C4A6E',
  background: '#F7FAF9',
  surface: '#F7FAF9',
  surfaceDim: '#D7DBDA',
  surfaceBright: '#F7FAF9',
  surfaceLowest: '#FFFFFF',
  surfaceLow: '#F1F4F3',
  surfaceContainer: '#EBEEEE',
  surfaceHigh: '#E6E9E8',
  surfaceHighest: '#E0E3E2',
  surfaceVariant: '#DAE5E4',
  onSurface: '#181C1C',
  onSurfaceVariant: '#3E4948',
  outline: '#6D7878',
  outlineVariant: '#BEC9C8',
  inverseSurface: '#2D3131',
  inverseOnSurface: '#EEF1F0',
  inversePrimary: '#84D4D3',
  scrim: 'rgba(18, 36, 36, 0.42)',
  glass: {
    canvasStart: '#E4F3F2',
    canvasMid: '#F3FAF9',
    canvasEnd: '#E8F4F3',
    ambientGlowPrimary: 'rgba(132, 212, 211, 0.30)',
    ambientGlowSecondary: 'rgba(245, 242, 234, 0.55)',
    cardFill: 'rgba(255, 255, 255, 0.84)',
    cardSubtleFill: 'rgba(241, 247, 246, 0.78)',
    panelFill: 'rgba(249, 253, 252, 0.82)',
    panelFallbackFill: 'rgba(248, 252, 251, 0.94)',
    hero3dFill: 'rgba(255, 255, 255, 0.90)',
    rimLight: 'rgba(255, 255, 255, 0.95)',
    rimBorder: 'rgba(0, 80, 80, 0.13)',
    topHighlight: 'rgba(255, 255, 255, 0.82)',
    denseBadgeFill: '#E9F3F2',
    bevelHighlight: 'rgba(255, 255, 255, 0.36)',
    bevelShadow: 'rgba(0, 42, 42, 0.24)',
    focusRing: '#006A6A',
  },
  navAccents: {
    today: { fg: '#006A6A', pill: '#CCF2F0', pillFg: '#004D4D', duotone: '#80CBC4' },
    cabinet: { fg: '#166534', pill: '#DCFCE7', pillFg: '#14532D', duotone: '#86EFAC' },
    family: { fg: '#3F51B5', pill: '#E8EAF6', pillFg: '#253B88', duotone: '#9FA8DA' },
    profile: { fg: '#B9381F', pill: '#FEE2E2', pillFg: '#991B1B', duotone: '#FCA5A5' },
    shopping: { fg: '#8A5000', pill: '#FEF3C7', pillFg: '#78350F', duotone: '#FDE68A' },
    history: { fg: '#0284C7', pill: '#E0F2FE', pillFg: '#0C4A6E', duotone: '#BAE6FD' },
    calendar: { fg: '#6D28D9', pill: '#EDE9FE', pillFg: '#4C1D95', duotone: '#DDD6FE' },
  },
  medicationForms: {
    tablet: { bg: '#E0F2F1', fill: '#97E7E6', stroke: '#006A6A' },
    capsule: { bg: '#E8EAF6', fill: '#C5CAE9', stroke: '#3F51B5' },
    drops: { bg: '#E0F2FE', fill: '#BAE6FD', stroke: '#0284C7' },
    spray: { bg: '#EDE9FE', fill: '#DDD6FE', stroke: '#6D28D9' },
    ointment: { bg: '#FEF3C7', fill: '#FDE68A', stroke: '#B45309' },
    syrup: { bg: '#FEE2E2', fill: '#FECACA', stroke: '#C84B31' },
    injection: { bg: '#FFE4E6', fill: '#FECDD3', stroke: '#BE123C' },
    consumable: { bg: '#DCFCE7', fill: '#BBF7D0', stroke: '#15803D' },
  },
};

/**
 * No pair is let off 4.5:1 here. `primary`, `success`, `error` and their like also serve as texts
 * on dark fills, so they are pale and their `on` partners dark, the reverse of the light theme.
 * The surfaces, too, run the other way and grow lighter towards `surfaceHighest`.
 */
export const darkPalette: Palette = {
  mode: 'dark',
  primary: '#84D4D3',
  onPrimary: '#003737',
  primaryContainer: '#006A6A',
  onPrimaryContainer: '#97E7E6',
  primarySoft: '#163535',
  secondary: '#B7C4FF',
  onSecondary: '#0F2976',
  secondaryContainer: '#2E4390',
  onSecondaryContainer: '#DCE1FF',
  tertiary: '#FFB694',
  onTertiary: '#542106',
  tertiaryContainer: '#8D4E2F',
  onTertiaryContainer: '#FFCFBA',
  success: '#80D999',
  onSuccess: '#003915',
  successContainer: '#005322',
  onSuccessContainer: '#C4EED0',
  warning: '#FFB951',
  onWarning: '#472A00',
  warningContainer: '#653E00',
  onWarningContainer: '#FFDDB3',
  error: '#FFB4AB',
  onError: '#690005',
  errorContainer: '#93000A',
  onErrorContainer: '#FFDAD6',
  info: '#7DD3FC',
  infoContainer: '#0C4A6E',
  onInfoContainer: '#E0F2FE',
  background: '#101414',
  surface: '#101414',
  surfaceDim: '#101414',
  surfaceBright: '#363A3A',
  surfaceLowest: '#0B0F0F',
  surfaceLow: '#181C1C',
  surfaceContainer: '#1C2020',
  surfaceHigh: '#272B2B',
  surfaceHighest: '#313635',
  surfaceVariant: '#3E4948',
  onSurface: '#E0E3E2',
  onSurfaceVariant: '#BEC9C8',
  outline: '#889392',
  outlineVariant: '#3E4948',
  inverseSurface: '#E0E3E2',
  inverseOnSurface: '#2D3131',
  inversePrimary: '#006A6A',
  scrim: 'rgba(0, 0, 0, 0.68)',
  glass: {
    canvasStart: '#0A1213',
    canvasMid: '#0F1819',
    canvasEnd: '#0C1415',
    ambientGlowPrimary: 'rgba(132, 212, 211, 0.13)',
    ambientGlowSecondary: 'rgba(116, 102, 186, 0.10)',
    cardFill: 'rgba(25, 36, 37, 0.88)',
    cardSubtleFill: 'rgba(20, 29, 30, 0.82)',
    panelFill: 'rgba(22, 33, 34, 0.84)',
    panelFallbackFill: 'rgba(22, 33, 34, 0.95)',
    hero3dFill: 'rgba(28, 43, 44, 0.92)',
    rimLight: 'rgba(151, 231, 230, 0.28)',
    rimBorder: 'rgba(132, 212, 211, 0.16)',
    topHighlight: 'rgba(151, 231, 230, 0.14)',
    denseBadgeFill: '#1B2D2E',
    bevelHighlight: 'rgba(255, 255, 255, 0.16)',
    bevelShadow: 'rgba(0, 0, 0, 0.42)',
    focusRing: '#84D4D3',
  },
  navAccents: {
    today: { fg: '#84D4D3', pill: '#004D4D', pillFg: '#97E7E6', duotone: '#266868' },
    cabinet: { fg: '#80D999', pill: '#005322', pillFg: '#C4EED0', duotone: '#166534' },
    family: { fg: '#B7C4FF', pill: '#2E4390', pillFg: '#DCE1FF', duotone: '#4559A7' },
    profile: { fg: '#FFB694', pill: '#7F1D1D', pillFg: '#FECACA', duotone: '#B9381F' },
    shopping: { fg: '#FFB951', pill: '#653E00', pillFg: '#FFDDB3', duotone: '#8A5000' },
    history: { fg: '#7DD3FC', pill: '#0C4A6E', pillFg: '#E0F2FE', duotone: '#0284C7' },
    calendar: { fg: '#C4B5FD', pill: '#4C1D95', pillFg: '#EDE9FE', duotone: '#6D28D9' },
  },
  medicationForms: {
    tablet: { bg: '#004D4D', fill: '#006A6A', stroke: '#80CBC4' },
    capsule: { bg: '#1A237E', fill: '#2E4390', stroke: '#9FA8DA' },
    drops: { bg: '#0C4A6E', fill: '#075985', stroke: '#7DD3FC' },
    spray: { bg: '#4C1D95', fill: '#5B21B6', stroke: '#C4B5FD' },
    ointment: { bg: '#78350F', fill: '#92400E', stroke: '#FCD34D' },
    syrup: { bg: '#7F1D1D', fill: '#991B1B', stroke: '#FCA5A5' },
    injection: { bg: '#881337', fill: '#9F1239', stroke: '#FDA4AF' },
    consumable: { bg: '#14532D', fill: '#166534', stroke: '#86EFAC' },
  },
};

/**
 * The keys are in capitals, and a form matches only if `codeWord` brings it to exactly that
 * spelling. `TABLET` has no line because the fallback of `getMedicationFormColors` already leads
 * there.
 */
const familyOfForm: Readonly<Record<string, MedicationFormFamily>> = {
  CAPSULE: 'capsule',
  DROPS: 'drops',
  SPRAY: 'spray',
  INHALER: 'spray',
  OINTMENT: 'ointment',
  CREAM: 'ointment',
  GEL: 'ointment',
  PATCH: 'ointment',
  SYRUP: 'syrup',
  SOLUTION: 'syrup',
  INJECTION: 'injection',
  SUPPOSITORY: 'injection',
  CONSUMABLE: 'consumable',
  POWDER: 'consumable',
  VITAMINS: 'consumable',
};

/** The colours of a medication form; a form that is not known looks like a tablet. */
export function getMedicationFormColors(palette: Palette, form: string): MedicationFormColors {
  // `Inhaler` finds `INHALER`, then `spray`, and in the dark theme gets the record whose `bg` is
  // `#4C1D95`. The fallback chooses the family, not the colours, so an unknown or empty form still
  // follows the given palette. The record is the palette's own: do not write to it.
  return palette.medicationForms[familyOfForm[codeWord(form)] ?? 'tablet'];
}
