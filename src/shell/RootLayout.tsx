import { Stack } from 'expo-router';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { AppShellRoot } from '@/shell/AppShellRoot';
import { KalvioErrorBoundary } from '@/shell/KalvioErrorBoundary';

/** The providers around every route, from the outside in. */
export function RootLayout() {
  return (
    <GestureHandlerRootView style={styles.window}>
      <SafeAreaProvider>
        <KalvioErrorBoundary>
          <AppShellRoot>
            <Stack screenOptions={{ headerShown: false, contentStyle: styles.content }} />
          </AppShellRoot>
        </KalvioErrorBoundary>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1 },
  content: { backgroundColor: 'transparent' },
});
