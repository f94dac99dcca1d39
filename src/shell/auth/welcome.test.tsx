import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createRepeatedPressTest } from './doublePress';
import { languageAfter } from './languageAfter';
import { WelcomeAuthScreen } from './WelcomeAuthScreen';

const { router } = vi.hoisted(() => ({ router: { replace: vi.fn() } }));
vi.mock('expo-router', () => ({ router, Redirect: ({ href }: { href: string }) => `to ${href}` }));

const metrics = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

afterEach(() => void vi.useRealTimers());

function openWelcome() {
  return render(
    <SafeAreaProvider initialMetrics={metrics}>
      <WelcomeAuthScreen />
    </SafeAreaProvider>,
  );
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.clearAllMocks();
  syncI18nLocale('en');
  useKalvioStore.setState({ initialized: true, authMode: 'unauthenticated' });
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
  expect(router.replace).not.toHaveBeenCalled();

  press('auth-open-onboarding-btn');
  press('auth-open-onboarding-btn');
  press('auth-continue-offline-btn');
  await settle();
  press('auth-continue-offline-btn');
  await settle();
  expect(continueLocally).toHaveBeenCalledTimes(3);
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/onboarding');
  expect(screen.queryByRole('alert')).toBeNull();
});

it('sends those who are signed in on to Today', () => {
  useKalvioStore.setState({ authMode: 'authenticated' });
  expect(openWelcome().container.textContent).toBe('to /(tabs)/today');
});

it.each([
  ['the phone', [undefined, undefined, undefined], [false, true, false]],
  ['the browser', [1, 2, 1], [false, true, false]],
  ['the keyboard', [0, 0, 0], [false, true, false]],
])('on %s only the second half of a double press is a repeated one', (_where, clickCounts, expected) => {
  const times = [1000, 1200, 1700];
  const isRepeated = createRepeatedPressTest(() => times.shift() ?? 0);
  const pressed = (detail: number | undefined) => ({ nativeEvent: detail === undefined ? {} : { detail } });
  expect(clickCounts.map((count) => isRepeated(pressed(count)))).toEqual(expected);
});
