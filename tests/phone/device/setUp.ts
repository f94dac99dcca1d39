// Runs before each test file: puts the scripted phone in the place of the native side.
import { jest } from '@jest/globals';
import { AppState, Linking, NativeModules } from 'react-native';
import { expoModules } from './expoModules';
import { noted, phone } from './phone';

/** The app's own three modules, as in every package that this repository builds, and the development host's. */
const ABSENT_MODULES = /^(Kalvio|ExpoGo)/;
/** The status bar and the three buttons, beneath which the app is drawn. */
const INSETS = { top: 48, bottom: 48, left: 0, right: 0 };

function installExpoModules(): void {
  const core = require('expo-modules-core');
  const { requireNativeModule, requireOptionalNativeModule } = core;
  core.requireNativeModule = (name: string) => expoModules.get(name) ?? requireNativeModule(name);
  core.requireOptionalNativeModule = (name: string) =>
    expoModules.get(name) ?? (ABSENT_MODULES.test(name) ? null : requireOptionalNativeModule(name));

  Object.assign(globalThis.expo, { reloadAppAsync: noted('restart') });

  // The preset plays the development host.
  jest.doMock('expo/src/environment/ExpoGo', () => ({ isRunningInExpoGo: () => false }));
  jest.doMock('../../../node_modules/expo-sqlite/build/SQLiteDevToolsClient', () => ({
    registerDatabaseForDevToolsAsync() {},
    unregisterDatabaseForDevToolsAsync() {},
  }));
}

function installReactNativeModules(): void {
  const picker = {
    open: (options: unknown) => new Promise((answer) => phone.pickers.push({ options, answer })),
    dismiss() {},
  };
  Object.assign(NativeModules, {
    RNCDatePicker: picker,
    RNCTimePicker: picker,
    RNCMaterialDatePicker: picker,
    RNCMaterialTimePicker: picker,
    ShareModule: { share: noted('shareText', { action: 'sharedAction' }) },
  });
  Object.assign(Linking, {
    getInitialURL: async () => phone.startLink,
    addEventListener: subscribingTo(phone.linkListeners),
    openURL: noted('openUrl'),
    openSettings: noted('openSettings'),
  });
  Object.assign(AppState, {
    currentState: 'active',
    addEventListener: subscribingTo(phone.appStateListeners),
  });

  jest.doMock('react-native-safe-area-context', () => {
    const safeArea = require('react-native-safe-area-context/jest/mock').default;
    const initialMetrics = { ...safeArea.initialWindowMetrics, insets: INSETS };
    return {
      ...safeArea,
      SafeAreaProvider: (props: object) => safeArea.SafeAreaProvider({ ...props, initialMetrics }),
    };
  });
  require('react-native-gesture-handler/jestSetup');
}

function subscribingTo<Listener>(listeners: Set<Listener>) {
  return (_event: string, listener: Listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  };
}

installExpoModules();
installReactNativeModules();
// A phone without a network.
globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
// The app runs on from one test of a file to the next.
process.env.RNTL_SKIP_AUTO_CLEANUP = 'true';
