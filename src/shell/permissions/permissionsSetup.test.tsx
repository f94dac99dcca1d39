/*
 * Renders the whole setup screen against a simulated device and follows what a user's presses lead
 * to: requests, settings pages, toasts and navigation. The mocked access functions read and
 * replace one shared device object, so a granted request shows up in the next snapshot as it would
 * on a phone. Each test opens the screen with its own changes to that device, presses buttons by
 * id and then advances the fake clock until the pauses are over.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { evaluatePermissionHealth } from '@/notifications/permissionHealth';
import * as access from '@/notifications/permissions';
import { reminderReach } from '@/notifications/reminderReach';
import type { PermissionItem, PermissionsSnapshot } from '@/notifications/types';
import { systemSettings } from '@/platform/systemSettings';
import { useKalvioStore } from '@/store/useKalvioStore';
import { PermissionsSetupScreen } from './PermissionsSetupScreen';

/**
 * Mock factories run before the imports of this module, so what they refer to has to be created in
 * vi.hoisted. The params object stays the same throughout; tests change its from field instead of
 * replacing it.
 */
const { router, params } = vi.hoisted(() => ({
  router: { canGoBack: vi.fn(() => true), back: vi.fn(), replace: vi.fn(), dismissTo: vi.fn() },
  params: { from: undefined as string | undefined },
}));
vi.mock('expo-router', () => ({ router, useLocalSearchParams: () => params }));
// Spying keeps the real functions and records their calls. The initial snapshot is thus the real
// one, while beforeEach replaces the functions that would reach the system.
vi.mock('@/notifications/permissions', { spy: true });
vi.mock('@/notifications/reminderReach');

const granted: PermissionItem = { status: 'granted', canAskAgain: true };
const askable: PermissionItem = { status: 'undetermined', canAskAgain: true };
/**
 * Being refused for good is what separates this from askable: the button then leads to the
 * settings instead of a request.
 */
const refused: PermissionItem = { status: 'denied', canAskAgain: false };

/** The device as the system would report it; requests change it. */
let device: PermissionsSnapshot;

beforeEach(() => {
  // Only the timeouts are faked, so promises still settle by themselves between the advanced
  // steps.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Forgets earlier calls, which the "called once" checks depend on.
  vi.clearAllMocks();
  syncI18nLocale('en');
  params.from = undefined;
  vi.mocked(reminderReach).mockReturnValue('alarms');
  vi.spyOn(systemSettings, 'isSupported', 'get').mockReturnValue(true);
  // Starts with two of the three counted permissions granted. The camera is askable as well but is
  // not part of that count.
  device = {
    ...access.createInitialPermissionsSnapshot(),
    notifications: askable,
    camera: askable,
    fullScreenIntent: granted,
    exactAlarms: granted,
  };
  // Builds a request that changes the device before it returns, by putting a new object in place
  // of the old one.
  const answer = (name: 'notifications' | 'camera', item: PermissionItem) => async () => {
    device = { ...device, [name]: item };
    return item;
  };
  // Reads the variable at the time of the call. A fixed return value would keep handing out the
  // first object and miss later grants.
  vi.mocked(access.getAppPermissionsSnapshot).mockImplementation(async () => device);
  vi.mocked(access.requestNotificationsAccess).mockImplementation(answer('notifications', granted));
  vi.mocked(access.requestCameraAccess).mockImplementation(answer('camera', granted));
  vi.mocked(access.openNotificationSettings).mockResolvedValue(true);
  // A false answer stands for a settings page that could not be opened, which is what brings up
  // the toast with directions.
  vi.mocked(access.openSystemAppSettings).mockResolvedValue(false);
  useKalvioStore.setState({
    permissionsSnapshot: null,
    permissionHealth: null,
    toastMessage: null,
    refreshPermissionsHealth: async () => null,
  });
});

afterEach(() => void vi.useRealTimers());

async function open(changes: Partial<PermissionsSnapshot> = {}) {
  // The changes must be in place before rendering, as the screen takes its first snapshot while it
  // opens.
  device = { ...device, ...changes };
  render(<PermissionsSetupScreen />, { wrapper: PhoneWindow });
  await settle();
}

/** Longer than all pauses between requests. */
const settle = () => act(() => vi.advanceTimersByTimeAsync(450));
const press = (id: string) => fireEvent.click(screen.getByTestId(id));
const toast = () => useKalvioStore.getState().toastMessage;

it('asks for one permission after the other, then offers the way on', async () => {
  await open();
  expect(screen.getByText('2 / 3 (67%)')).toBeTruthy();
  press('permissions-request-all-btn');
  // Pressed while the run through all requests is still going. The camera must be asked for once
  // in total, so this press may not start a second request.
  press('permission-camera-btn');
  await settle();
  expect(access.requestNotificationsAccess).toHaveBeenCalledOnce();
  expect(access.requestCameraAccess).toHaveBeenCalledOnce();
  expect(toast()).toContain('All key permissions enabled');
  expect(screen.getByText('Reminders fully protected')).toBeTruthy();
  expect(screen.queryByTestId('permissions-rescue-btn')).toBeNull();

  // Two presses in a row must lead away only once.
  press('permissions-done-btn');
  press('permissions-done-btn');
  await settle();
  expect(router.dismissTo).toHaveBeenCalledExactlyOnceWith('/(tabs)/today');
});

// The last column is part of the expected toast, or null where no toast may appear. In each case
// the camera must still be asked for, whatever is wrong with the others.
it.each<[string, Partial<PermissionsSnapshot>, string | null]>([
  ['an access of the settings is missing', { exactAlarms: refused }, 'Core permissions granted'],
  ['a channel is muted', { notifications: granted, disabledChannels: ['kalvio_intake'] }, 'Core permissions'],
  ['one was refused for good', { notifications: refused }, null],
])('says after the requests what is left to do when %s', async (_case, changes, expected) => {
  await open(changes);
  press('permissions-request-all-btn');
  await settle();
  expect(access.requestCameraAccess).toHaveBeenCalledOnce();
  if (expected) expect(toast()).toContain(expected);
  else expect(toast()).toBeNull();
});

it('leads to the settings where the system no longer asks, or tells where they are', async () => {
  // With both refused for good there is nothing left to ask for, so the button for all requests
  // gives way to the one for the settings.
  await open({ notifications: refused, camera: refused });
  expect(screen.queryByTestId('permissions-request-all-btn')).toBeNull();
  press('permission-notifications-btn');
  await settle();
  expect(access.requestNotificationsAccess).not.toHaveBeenCalled();
  // Null stands for no particular channel, since none is muted here.
  expect(access.openNotificationSettings).toHaveBeenCalledWith(null);
  expect(toast()).toBeNull();
  press('permissions-open-settings-btn');
  await settle();
  expect(toast()).toContain('Open Phone Settings');
});

it('names the muted channels and opens the first', async () => {
  // The order matters: the card names the channels in this order, and the press opens the first of
  // them.
  await open({ notifications: granted, disabledChannels: ['kalvio_family_bell', 'kalvio_intake'] });
  const card = screen.getByTestId('permission-notifications').textContent;
  expect(card).toContain('Channel muted');
  expect(card).toContain('"Family reminders", "Medication intake reminders"');
  press('permission-notifications-btn');
  expect(access.openNotificationSettings).toHaveBeenCalledWith('kalvio_family_bell');
});

it('tells what an update has reset, although the next report no longer does', async () => {
  const lost = { ...device, exactAlarms: refused };
  const options = {
    currentBuildNumber: 21,
    remindersEnabled: true,
    showFullScreenBanner: true,
    platformOS: 'android',
  };
  const grantedKeys = ['exactAlarms' as const];
  // The baseline was stored by build 20 and the app is now build 21, so the missing exact alarms
  // count as reset by the update. In the second report the baseline is already at 21 and the same
  // loss no longer does.
  const atStart = evaluatePermissionHealth(lost, {
    ...options,
    baseline: { grantedKeys, lastBuildNumber: 20 },
  });
  const afterwards = evaluatePermissionHealth(lost, {
    ...options,
    baseline: { grantedKeys, lastBuildNumber: 21 },
  });
  // The first report is in the store before the screen opens, and the refresh then delivers the
  // second. The title and badge can only pass if the mark of the first survives.
  useKalvioStore.setState({ permissionHealth: atStart, refreshPermissionsHealth: async () => afterwards });
  await open(lost);
  expect(screen.getByText('Review permissions after update')).toBeTruthy();
  expect(screen.getByTestId('permission-exact-alarms').textContent).toContain('Revoked / reset');
});

// Where there is a page to go back to, back is used, otherwise replace. The dismissTo of the first
// setup must stay out of both.
it.each([
  ['settings', true, router.back],
  ['banner', false, router.replace],
])('opened from "%s" it goes back where that is possible', async (from, canGoBack, leave) => {
  params.from = from;
  router.canGoBack.mockReturnValue(canGoBack);
  await open();
  fireEvent.click(screen.getByRole('button', { name: 'Go back' }));
  await settle();
  expect(leave).toHaveBeenCalledOnce();
  expect(router.dismissTo).not.toHaveBeenCalled();
});
