import { DarkTheme, DefaultTheme, Stack, ThemeProvider, usePathname } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useDeferredValue, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { AmbientCanvas } from '@/design/AmbientCanvas';
import { type Theme, useTheme } from '@/design/theme';
import { declareColorScheme } from '@/platform/colorScheme';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { StartLink } from './links/startLink';
import { AppShellOverlays } from './overlays/AppShellOverlays';
import { ScreenGate } from './start/ScreenGate';
import { StartProblemScreen } from './start/StartProblemScreen';
import { StartSplash } from './start/StartSplash';
import { useStart } from './start/useStart';
import { useUserGate } from './start/useUserGate';
import { useShellTasks } from './useShellTasks';

/** What lives for the whole run of the app, above every screen. */
export function AppShellRoot({ startLink }: { startLink: StartLink }) {
  const { theme } = useTheme();
  useEffect(() => declareColorScheme(theme.isDark), [theme.isDark]);
  const pathname = usePathname();
  const { problem, isTrying, tryAgain, beginAnew } = useStart();
  const isLeadingOn = useShellTasks(pathname, startLink);
  useUserGate(pathname);
  // Deferred, so that the first screen is drawn without them.
  const showsOverlays = useDeferredValue(useKalvioStore((state) => state.initialized));
  return (
    <ThemeProvider value={navigationTheme(theme)}>
      <AmbientCanvas>
        <StatusBar style={theme.isDark ? 'light' : 'dark'} />
        <Stack
          screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}
          // Called as a function: a component of its own may use hooks.
          screenLayout={({ children, route }) => (
            <ScreenGate>
              {/* The tabs have theirs beside the navigation. */}
              {route.name === '(tabs)' ? (
                children
              ) : (
                <View role="main" style={styles.main}>
                  {children}
                </View>
              )}
            </ScreenGate>
          )}
        />
        {/* Today opens beneath the screen of a link, but nobody has asked to see it. */}
        {isLeadingOn && (
          <View style={StyleSheet.absoluteFill}>
            <StartSplash />
          </View>
        )}
        {showsOverlays && <AppShellOverlays />}
        {problem && (
          <StartProblemScreen
            problem={problem}
            isTrying={isTrying}
            onTryAgain={tryAgain}
            onBeginAnew={beginAnew}
          />
        )}
      </AmbientCanvas>
    </ThemeProvider>
  );
}

const styles = StyleSheet.create({ main: { flex: 1 } });

function navigationTheme({ isDark, colors }: Theme) {
  return {
    ...(isDark ? DarkTheme : DefaultTheme),
    dark: isDark,
    colors: {
      primary: colors.primary,
      background: 'transparent',
      card: 'transparent',
      text: colors.onSurface,
      border: colors.outlineVariant,
      notification: colors.primary,
    },
  };
}
