/*
 * Runs the theme hooks against a simulated browser: `setSystem` replaces `matchMedia` and later
 * plays the user who changes the system's settings. `themeWith` mounts a provider and returns the
 * live result of `useTheme`, so a test can change the system and read the theme again. The
 * simulated settings are shared and outlast each test, so a test that depends on one has to set it
 * first.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { darkPalette, lightPalette } from './palettes';
import {
  KalvioThemeProvider,
  type Theme,
  type ThemePreference,
  useBreakpoint,
  useTheme,
  useThemedStyles,
} from './theme';
import { darkElevation, elevation } from './tokens';

// What the browser answers about the system's wishes; it must stand before React Native asks.
const setSystem = vi.hoisted(() => {
  class Query extends EventTarget {
    matches = false;
    /**
     * Listeners added in this older way join those of `addEventListener`, so one `change` event
     * reaches both kinds.
     */
    addListener = (listener: EventListener) => this.addEventListener('change', listener);
    removeListener = (listener: EventListener) => this.removeEventListener('change', listener);
  }
  const queries: Record<string, Query> = {
    '(prefers-color-scheme: dark)': new Query(),
    '(prefers-reduced-motion: reduce)': new Query(),
  };
  window.matchMedia = ((query: string) =>
    queries[query] ?? new Query()) as unknown as typeof window.matchMedia;
  return (query: string, matches: boolean) => {
    // The answer is stored before the event goes out, so a listener finds the new value whether it
    // reads the query or the event.
    queries[query].matches = matches;
    queries[query].dispatchEvent(Object.assign(new Event('change'), { matches }));
  };
});
const setSystemDark = (dark: boolean) => act(async () => setSystem('(prefers-color-scheme: dark)', dark));
const setSystemStill = (still: boolean) =>
  act(async () => setSystem('(prefers-reduced-motion: reduce)', still));

async function themeWith(initialPreference?: ThemePreference) {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <KalvioThemeProvider initialPreference={initialPreference}>{children}</KalvioThemeProvider>
  );
  const { result } = renderHook(useTheme, { wrapper });
  // The provider learns of reduced motion through a promise; this lets it settle, else the tests
  // would see the initial `false`.
  await act(async () => {});
  return result;
}

describe('KalvioThemeProvider', () => {
  it('follows the system, unless the user chose', async () => {
    await setSystemDark(true);
    const following = await themeWith();
    const chosen = await themeWith('light');
    expect(following.current.theme).toMatchObject({
      isDark: true,
      colors: darkPalette,
      elevation: darkElevation,
    });
    expect(chosen.current.theme).toMatchObject({ isDark: false, colors: lightPalette, elevation });

    await setSystemDark(false);
    expect(following.current.theme.colors).toBe(lightPalette);
  });

  it('toggles to the opposite of what the user sees', async () => {
    await setSystemDark(true);
    const theme = await themeWith();
    const seen: string[] = [];
    for (let press = 0; press < 3; press++) {
      act(() => theme.current.toggleTheme());
      seen.push(theme.current.preference);
    }
    // The first press starts from `system`, which is dark here, and so gives `light`. From then on
    // the preference is explicit and no longer follows the system.
    expect(seen).toEqual(['light', 'dark', 'light']);
  });

  it('hands out a new theme when the wish for less motion changes, and else the same one', async () => {
    await setSystemStill(true);
    const theme = await themeWith('light');
    const still = theme.current.theme;
    expect(still.reduceMotion).toBe(true);

    await setSystemStill(false);
    expect(theme.current.theme.reduceMotion).toBe(false);
    expect(theme.current.theme).not.toBe(still);

    await setSystemStill(true);
    // The very same object returns after two changes, because themes are picked from a prebuilt
    // set and not built anew.
    expect(theme.current.theme).toBe(still);
  });

  it('is a fixed light theme outside a provider', () => {
    const { result } = renderHook(useTheme);
    act(() => {
      // Both calls reach the empty functions of the context's default value, so nothing changes.
      result.current.setPreference('dark');
      result.current.toggleTheme();
    });
    expect(result.current).toMatchObject({
      preference: 'light',
      theme: { isDark: false, reduceMotion: false },
    });
  });
});

it('builds themed styles once for a theme', () => {
  // Made once, outside the hook's callback: a factory created on each drawing would be a new key
  // for the memo and run again.
  const factory = vi.fn((theme: Theme) => ({ box: { padding: theme.spacing.lg } }));
  const { result, rerender } = renderHook(() => useThemedStyles(factory));
  const first = result.current;
  rerender();
  expect(result.current).toBe(first);
  expect(factory).toHaveBeenCalledTimes(1);
});

describe('useBreakpoint', () => {
  it.each([
    [599, 800, 'compact', false],
    [600, 600, 'medium', false],
    [1024, 700, 'medium', true],
    [1025, 700, 'expanded', true],
  ])('%i by %i', (width, height, breakpoint, isLandscape) => {
    const { result } = renderHook(useBreakpoint);
    act(() => {
      // `clientWidth` has no setter, so a property is laid over it; `configurable` lets the next
      // row define it again.
      Object.defineProperty(document.documentElement, 'clientWidth', { value: width, configurable: true });
      Object.defineProperty(document.documentElement, 'clientHeight', { value: height, configurable: true });
      window.dispatchEvent(new Event('resize'));
    });
    expect(result.current).toMatchObject({ width, height, breakpoint, isLandscape });
  });
});
