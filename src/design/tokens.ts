// The shared scales of the interface: lengths in density-independent pixels, durations in milliseconds.
// Components take them from the theme, which also picks the shadow set.
import type { TextStyle, ViewStyle } from 'react-native';

export const spacing = { xxs: 2, xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32, xxxl: 48 } as const;

/** `full` is larger than any element: it makes pills and circles. */
export const radius = { xs: 8, sm: 12, md: 16, lg: 20, xl: 24, xxl: 28, full: 9999 } as const;

export const opacity = { disabled: 0.38, subtle: 0.8, pressed: 0.88, backdrop: 0.45 } as const;

export const iconSizes = { xs: 16, sm: 20, md: 24, lg: 32, xl: 48 } as const;

export const componentSizes = {
  touchMin: 48,
  buttonSm: 40,
  buttonMd: 48,
  buttonLg: 52,
  inputMin: 48,
  navBarHeight: 76,
  railWidth: 80,
  drawerWidth: 240,
  maxContentWidth: 1280,
} as const;

export const motion = {
  duration: { fast: 120, takenConfirm: 250, normal: 260, slow: 320, petReaction: 1000 },
  easing: {
    standard: 'cubic-bezier(0.2, 0, 0, 1)',
    enter: 'cubic-bezier(0.2, 0, 0, 1)',
    exit: 'cubic-bezier(0.3, 0, 1, 1)',
  },
} as const;

/** The smallest window width of each class. A tablet held upright, 1024 wide, is still medium. */
export const breakpoints = { compact: 0, medium: 600, expanded: 1025, wide: 1280 } as const;

export const zIndex = { base: 0, sticky: 10, nav: 30, fab: 35, toast: 40, sheet: 50, modal: 60 } as const;

type FontWeight = '400' | '500' | '600';

/** Digits of one width, for figures that must line up; merged into other styles. */
const tabular = { fontVariant: ['tabular-nums'] } satisfies TextStyle;

function sans(fontSize: number, lineHeight: number, fontWeight: FontWeight, letterSpacing: number) {
  return { fontFamily: 'sans-serif', fontSize, lineHeight, fontWeight, letterSpacing } satisfies TextStyle;
}

export const typography = {
  displayXl: { ...sans(48, 54, '600', -0.5), ...tabular },
  displayLg: { ...sans(32, 38, '600', -0.25), ...tabular },
  displayMd: { ...sans(28, 34, '600', -0.2), ...tabular },
  headlineLg: sans(28, 36, '600', -0.2),
  headlineMd: sans(22, 28, '600', 0),
  headlineSm: sans(20, 26, '600', 0),
  titleLg: sans(20, 26, '500', 0),
  titleMd: sans(16, 24, '600', 0.1),
  titleSm: sans(14, 20, '600', 0.1),
  bodyLg: sans(16, 24, '400', 0.15),
  bodyMd: sans(14, 20, '400', 0.2),
  bodySm: sans(13, 18, '400', 0.2),
  labelLg: sans(14, 20, '500', 0.1),
  labelMd: sans(12, 16, '500', 0.3),
  labelSm: sans(11, 14, '500', 0.4),
  monoMd: { ...sans(13, 18, '500', 0.2), fontFamily: 'monospace', ...tabular },
  tabular,
} satisfies Record<string, TextStyle>;

interface ShadowShape {
  x: number;
  y: number;
  blur: number;
  level: number;
}

const shadowShapes = {
  sm: { x: 1, y: 2, blur: 5, level: 1 },
  md: { x: 1, y: 4, blur: 10, level: 3 },
  lg: { x: 2, y: 6, blur: 14, level: 5 },
  hero3d: { x: 2, y: 8, blur: 18, level: 7 },
} satisfies Record<string, ShadowShape>;

export type ElevationStep = 'none' | keyof typeof shadowShapes;
export type ElevationSet = Readonly<Record<ElevationStep, Readonly<ViewStyle>>>;

function shadow({ x, y, blur, level }: ShadowShape, shadowColor: string, shadowOpacity: number): ViewStyle {
  return {
    shadowColor,
    shadowOffset: { width: x, height: y },
    shadowOpacity,
    shadowRadius: blur,
    elevation: level,
  };
}

export const elevation: ElevationSet = {
  none: {},
  sm: shadow(shadowShapes.sm, '#003737', 0.06),
  md: shadow(shadowShapes.md, '#003737', 0.1),
  lg: shadow(shadowShapes.lg, '#003737', 0.14),
  hero3d: shadow(shadowShapes.hero3d, '#003737', 0.18),
};

export const darkElevation: ElevationSet = {
  none: {},
  sm: shadow(shadowShapes.sm, '#000000', 0.24),
  md: shadow(shadowShapes.md, '#000000', 0.3),
  lg: shadow(shadowShapes.lg, '#000000', 0.36),
  hero3d: shadow(shadowShapes.hero3d, '#000000', 0.44),
};
