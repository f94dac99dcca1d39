import { DarkTheme, DefaultTheme, Stack, ThemeProvider } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { AmbientCanvas } from '@/design/AmbientCanvas';
import { type Theme, useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What lives for the whole run of the app, above every screen. */
export function AppShellRoot() {
  const { theme } = useTheme();
  useEffect(() => {
    useKalvioStore
      .getState()
      .bootstrap()
      .catch(() => {});
  }, []);
  return (
    <ThemeProvider value={navigationTheme(theme)}>
      <AmbientCanvas>
        <StatusBar style={theme.isDark ? 'light' : 'dark'} />
        <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }} />
      </AmbientCanvas>
    </ThemeProvider>
  );
}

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
