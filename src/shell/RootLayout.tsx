import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { useWatchedPresses } from '@/components/presses/useWatchedPresses';
import { KalvioThemeProvider } from '@/design/theme';
import { AppShellRoot } from './AppShellRoot';
import { KalvioErrorBoundary } from './crash/KalvioErrorBoundary';
import { createStartLink } from './links/startLink';
import './testHook';
// Closes the window in which a sign-in provider has just led back to the app.
import '@/data/signIn/oauthSession';

/** The providers around every route, from the outside in. */
export function RootLayout() {
  const watchedPresses = useWatchedPresses();
  const [startLink] = useState(createStartLink);
  return (
    <GestureHandlerRootView style={styles.window} {...watchedPresses}>
      <SafeAreaProvider>
        <KalvioThemeProvider>
          <KalvioErrorBoundary>
            <AppShellRoot startLink={startLink} />
          </KalvioErrorBoundary>
        </KalvioThemeProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ window: { flex: 1 } });
