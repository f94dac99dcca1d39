/*
 * Draws the welcome screen inside PhoneWindow and checks where it leads, by the calls that reach a
 * router made of mocks. The store is the real one: a test puts the state it needs into it, draws
 * the screen, presses buttons by their test ids, then lets the fake clock run so that the work
 * behind a press can finish. Router and store are shared by the tests, so beforeEach has to clear
 * the calls and set the sign-in state back.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { aSession } from '@/store/testing/aSession';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { languageAfter } from './languageAfter';
import { WelcomeAuthScreen } from './WelcomeAuthScreen';
import { bringInvite, putInviteAside } from './waitingInvite';

/**
 * vi.mock is lifted above the imports, so its factory may use only what vi.hoisted has made by
 * then.
 */
const { router } = vi.hoisted(() => ({ router: { replace: vi.fn(), dismissTo: vi.fn() } }));
// No navigator surrounds the screen here, so useEffect stands in for useFocusEffect: being drawn
// counts as being in focus.
vi.mock('expo-router', async () => {
  const { useEffect } = await import('react');
  return { router, useFocusEffect: useEffect };
});

afterEach(() => void vi.useRealTimers());

function openWelcome() {
  return render(<WelcomeAuthScreen />, { wrapper: PhoneWindow });
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.clearAllMocks();
  syncI18nLocale('en');
  // setState merges, so what is not named here, such as snapshot or a mocked continueLocally,
  // stays as the test before left it.
  useKalvioStore.setState({
    initialized: true,
    authMode: 'unauthenticated',
    session: null,
    syncStatus: 'idle',
    pendingInviteToken: null,
  });
});

it('goes around the languages', () => {
  expect([languageAfter('RU'), languageAfter('EN'), languageAfter('BE'), languageAfter('KK')]).toEqual([
    'EN',
    'BE',
    'KK',
    'RU',
  ]);
});

it('starts on this device once, whatever is pressed meanwhile, and again after a failure', async () => {
  const continueLocally = vi.fn().mockRejectedValueOnce(new Error('disk full')).mockResolvedValue(undefined);
  useKalvioStore.setState({ continueLocally });
  openWelcome();
  const press = (id: string) => fireEvent.click(screen.getByTestId(id));
  const settle = () => act(() => vi.advanceTimersByTimeAsync(500));

  press('auth-continue-offline-btn');
  await settle();
  expect(screen.getByRole('alert').textContent).toContain('Could not complete');
  expect(router.dismissTo).not.toHaveBeenCalled();

  press('auth-open-onboarding-btn');
  press('auth-open-onboarding-btn');
  press('auth-continue-offline-btn');
  await settle();
  press('auth-continue-offline-btn');
  await settle();
  // One call failed, one served the three quick presses together, and one came from the press
  // after they had settled: 1 + 1 + 1.
  expect(continueLocally).toHaveBeenCalledTimes(3);
  expect(router.dismissTo).toHaveBeenCalledExactlyOnceWith('/onboarding');
  expect(screen.queryByRole('alert')).toBeNull();
});

it.each([
  ['a course', true, { medications: [aCourse()] }],
  ['a second member', true, { members: [aMember(), aMember({ id: 'member_mila' })] }],
  ['nothing', false, {}],
])('before signing in, warns of a family without an account that holds %s: %s', (_, isWarned, records) => {
  useKalvioStore.setState({ authMode: 'local-only', snapshot: aSnapshot(records) });
  const { container } = openWelcome();
  expect(container.textContent.includes('This device already has local items.')).toBe(isWarned);
  expect(screen.queryByRole('button', { name: 'Save backup' }) !== null).toBe(isWarned);
});

it('leads those who are signed in to their invitation, once they have turned away from it to Today', () => {
  useKalvioStore.setState({ authMode: 'authenticated', pendingInviteToken: 'FAM-1' });
  expect(openWelcome().container.textContent).toBe('');
  expect(router.replace).toHaveBeenCalledExactlyOnceWith({
    pathname: '/invite/[token]',
    params: { token: 'FAM-1' },
  });
  // The token put aside is kept in the waitingInvite module, out of reach of beforeEach.
  // bringInvite below sets it back to null, so the same FAM-1 opens its screen again and replace
  // reaches two calls.
  putInviteAside(useKalvioStore.getState());
  openWelcome();
  expect(router.dismissTo).toHaveBeenCalledExactlyOnceWith('/(tabs)/today');
  bringInvite(useKalvioStore.getState(), 'FAM-1');
  openWelcome();
  expect(router.replace).toHaveBeenCalledTimes(2);
});

it('lets those sign in again whose session has expired, without touching their family', async () => {
  const continueLocally = vi.fn<() => Promise<void>>();
  const session = aSession();
  useKalvioStore.setState({
    authMode: 'authenticated',
    syncStatus: 'auth_expired',
    session,
    continueLocally,
  });
  openWelcome();
  // Coming back to the app starts the synchronisation anew.
  act(() => useKalvioStore.setState({ syncStatus: 'syncing' }));
  expect(screen.getByTestId('auth-email-input')).toBeTruthy();
  expect(screen.queryByTestId('auth-open-onboarding-btn')).toBeNull();

  fireEvent.click(screen.getByTestId('auth-continue-offline-btn'));
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect(router.dismissTo).toHaveBeenCalledExactlyOnceWith('/(tabs)/today');
  expect(continueLocally).not.toHaveBeenCalled();

  // The form outlasted the change from auth_expired to syncing; it goes once the session carries
  // another access token.
  act(() => useKalvioStore.setState({ session: { ...session, accessToken: 'renewed' } }));
  expect(screen.queryByTestId('auth-email-input')).toBeNull();
});
