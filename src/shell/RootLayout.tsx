import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { useWatchedPresses } from '@/components/presses/useWatchedPresses';
import { KalvioThemeProvider } from '@/design/theme';
import { AppShellRoot } from './AppShellRoot';
import { KalvioErrorBoundary } from './crash/KalvioErrorBoundary';
import './testHook';

/** The providers around every route, from the outside in. */
export function RootLayout() {
  const watchedPresses = useWatchedPresses();
  return (
    <GestureHandlerRootView style={styles.window} {...watchedPresses}>
      <SafeAreaProvider>
        <KalvioThemeProvider>
          <KalvioErrorBoundary>
            <AppShellRoot />
          </KalvioErrorBoundary>
        </KalvioThemeProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ window: { flex: 1 } });
