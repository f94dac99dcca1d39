// What a person does with the phone.
import path from 'node:path';
import { jest } from '@jest/globals';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ExpoRoot, router } from 'expo-router';
import requireContext from 'expo-router/build/testing-library/require-context-ponyfill';
import { AppState, type AppStateStatus, Dimensions } from 'react-native';
import { localStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { PERMISSIONS_SETUP_PREF_KEY } from '@/notifications/permissionDefaults';
import { LOCAL_ACCOUNT_KEY } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { expoModules } from './device/expoModules';
import { phone, type ScheduledNotification } from './device/phone';
import { collectComplaints } from './onScreen';

const STEP_MS = 250;
const START_MS = 3000;
const WINDOW = { width: 412, height: 915, scale: 2.625, fontScale: 1 };

export const routeFiles = requireContext(path.join(__dirname, '../../src/routes'));

export const store = () => useKalvioStore.getState();

/** Lets time pass in small steps, so that what one timer draws can start the next. */
export async function pass(ms = 1500): Promise<void> {
  for (let passed = 0; passed < ms; passed += STEP_MS) {
    await act(() => jest.advanceTimersByTimeAsync(STEP_MS));
  }
}

/** Starts the app at a local time: on a phone that has kept this family, or on a new one. Once for each file. */
export async function openPhone({ at, family }: { at: string; family?: AppSnapshot }): Promise<void> {
  jest.useFakeTimers({ now: new Date(at) });
  Dimensions.set({ window: WINDOW, screen: WINDOW });
  collectComplaints();
  if (family) {
    const state = { snapshot: family, serverVersion: 0, lastSyncedMs: null };
    await localStorageAdapter.saveAccountState(LOCAL_ACCOUNT_KEY, state);
    await secureSessionStorage.savePreference(PERMISSIONS_SETUP_PREF_KEY, 'done');
  }
  await startActivity();
}

/** Android draws the app anew for each activity; the code and its state stay as long as the process. */
export async function startAnotherActivity(link: string | null): Promise<void> {
  screen.unmount();
  phone.startLink = link;
  await startActivity();
}

async function startActivity(): Promise<void> {
  phone.newestLink = phone.startLink;
  render(<ExpoRoot context={routeFiles} />);
  await pass(START_MS);
}

export async function leaveApp(): Promise<void> {
  await changeAppState('background');
}

export async function returnToApp(): Promise<void> {
  await changeAppState('active');
}

function changeAppState(state: AppStateStatus): Promise<void> {
  return happen(() => {
    AppState.currentState = state;
    for (const listener of [...phone.appStateListeners]) listener(state);
  });
}

/** Opens a link while the app runs. */
export function openLink(url: string): Promise<void> {
  phone.newestLink = url;
  return happen(() => {
    for (const listener of [...phone.linkListeners]) listener({ url });
  });
}

export function tapNotification({ atMs, ...request }: ScheduledNotification): Promise<void> {
  const tap = { notification: { date: atMs, request } };
  return happen(() =>
    expoModules.get('ExpoNotificationsEmitter')?.emit('onDidReceiveNotificationResponse', tap),
  );
}

export function visit(address: string): Promise<void> {
  return happen(() => router.push(address));
}

/** Closes every screen above the tabs. */
export function closeScreens(): Promise<void> {
  return happen(() => router.canDismiss() && router.dismissAll(), STEP_MS);
}

/** Presses the last control of this name: that of the screen or dialog in front. */
export function press(name: string | RegExp, role = 'button'): Promise<void> {
  return happen(() => fireEvent.press(screen.getAllByRole(role, { name }).at(-1)!));
}

export function enter(label: string | RegExp, text: string): Promise<void> {
  return happen(() => fireEvent.changeText(screen.getByLabelText(label), text), STEP_MS);
}

/** Lets something happen, and the app answer. A promise that it gives is not awaited: it may wait for the clock. */
export async function happen(event: () => unknown, answerMs?: number): Promise<void> {
  await act(async () => void event());
  await pass(answerMs);
}
