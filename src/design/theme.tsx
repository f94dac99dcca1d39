// The one theme record that every component reads: palette, tokens and the system's wish for less motion.
import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import {
  AccessibilityInfo,
  type ImageStyle,
  StyleSheet,
  type TextStyle,
  useColorScheme,
  useWindowDimensions,
  type ViewStyle,
} from 'react-native';
import { darkPalette, lightPalette, type Palette } from './palettes';
import {
  breakpoints,
  componentSizes,
  darkElevation,
  type ElevationSet,
  elevation,
  iconSizes,
  motion,
  opacity,
  radius,
  spacing,
  typography,
  zIndex,
} from './tokens';

export type ThemePreference = 'system' | 'light' | 'dark';

export interface Theme {
  colors: Palette;
  isDark: boolean;
  spacing: typeof spacing;
  radius: typeof radius;
  typography: typeof typography;
  elevation: ElevationSet;
  opacity: typeof opacity;
  iconSizes: typeof iconSizes;
  componentSizes: typeof componentSizes;
  motion: typeof motion;
  breakpoints: typeof breakpoints;
  zIndex: typeof zIndex;
  reduceMotion: boolean;
}

export interface ThemeContextValue {
  theme: Theme;
  preference: ThemePreference;
  setPreference: (preference: ThemePreference) => void;
  toggleTheme: () => void;
}

function buildTheme(isDark: boolean, reduceMotion: boolean): Theme {
  return {
    colors: isDark ? darkPalette : lightPalette,
    isDark,
    spacing,
    radius,
    typography,
    elevation: isDark ? darkElevation : elevation,
    opacity,
    iconSizes,
    componentSizes,
    motion,
    breakpoints,
    zIndex,
    reduceMotion,
  };
}

// There are only four themes. Built once, each keeps its identity, so that styles derived from it stay valid.
const lightTheme = buildTheme(false, false);
const lightStillTheme = buildTheme(false, true);
const darkTheme = buildTheme(true, false);
const darkStillTheme = buildTheme(true, true);

function pickTheme(isDark: boolean, reduceMotion: boolean): Theme {
  if (isDark) return reduceMotion ? darkStillTheme : darkTheme;
  return reduceMotion ? lightStillTheme : lightTheme;
}

const ThemeContext = createContext<ThemeContextValue>({
  theme: lightTheme,
  preference: 'light',
  setPreference: () => {},
  toggleTheme: () => {},
});

function useReduceMotion(): boolean {
  const [reduceMotion, setReduceMotion] = useState(false);
  useEffect(() => {
    let shown = true;
    AccessibilityInfo.isReduceMotionEnabled().then(
      (enabled) => {
        if (shown) setReduceMotion(Boolean(enabled));
      },
      () => {}, // Not known: animations stay on until the system says otherwise.
    );
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', setReduceMotion);
    return () => {
      shown = false;
      // A browser without media queries gives no subscription.
      subscription?.remove();
    };
  }, []);
  return reduceMotion;
}

interface KalvioThemeProviderProps {
  children?: ReactNode;
  initialPreference?: ThemePreference;
}

export function KalvioThemeProvider({ children, initialPreference = 'system' }: KalvioThemeProviderProps) {
  const [preference, setPreference] = useState(initialPreference);
  const reduceMotion = useReduceMotion();
  const systemIsDark = useColorScheme() === 'dark';
  const isDark = preference === 'dark' || (preference === 'system' && systemIsDark);

  const toggleTheme = () =>
    setPreference((previous) => {
      const wasDark = previous === 'dark' || (previous === 'system' && systemIsDark);
      return wasDark ? 'light' : 'dark';
    });

  return (
    <ThemeContext value={{ theme: pickTheme(isDark, reduceMotion), preference, setPreference, toggleTheme }}>
      {children}
    </ThemeContext>
  );
}

/** Outside a provider: the light theme, which cannot be changed. */
export function useTheme(): ThemeContextValue {
  return use(ThemeContext);
}

export type Breakpoint = 'compact' | 'medium' | 'expanded';

function breakpointOf(width: number): Breakpoint {
  if (width >= breakpoints.expanded) return 'expanded';
  return width >= breakpoints.medium ? 'medium' : 'compact';
}

export function useBreakpoint() {
  const { width, height } = useWindowDimensions();
  const breakpoint = breakpointOf(width);
  return {
    width,
    height,
    breakpoint,
    isCompact: breakpoint === 'compact',
    isMedium: breakpoint === 'medium',
    isExpanded: breakpoint === 'expanded',
    isLandscape: width > height,
  };
}

type NamedStyles<T> = { [Name in keyof T]: ViewStyle | TextStyle | ImageStyle };

/** Styles made from the theme. Declare `factory` outside the component, else they are built on every drawing. */
export function useThemedStyles<T extends NamedStyles<T>>(factory: (theme: Theme) => T): T {
  const { theme } = useTheme();
  // Callers may compare the set by identity, which must not hang on what the compiler chooses to keep.
  return useMemo(() => StyleSheet.create(factory(theme)), [factory, theme]);
}
