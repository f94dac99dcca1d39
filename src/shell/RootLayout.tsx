import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { KalvioThemeProvider } from '@/design/theme';
import { AppShellRoot } from './AppShellRoot';
import { KalvioErrorBoundary } from './crash/KalvioErrorBoundary';
import './testHook';

/** The providers around every route, from the outside in. */
export function RootLayout() {
  return (
    <GestureHandlerRootView style={styles.window}>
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
