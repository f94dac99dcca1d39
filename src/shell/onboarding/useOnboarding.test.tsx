import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { useOnboarding } from './useOnboarding';

const phone = vi.hoisted(() => ({ isFocused: true, replace: vi.fn(), onBack: new Set<() => void>() }));

vi.mock('expo-router', () => ({ router: { replace: phone.replace }, useIsFocused: () => phone.isFocused }));
vi.mock('@/platform/backButton', () => ({
  onBackButton(goBack: () => void) {
    phone.onBack.add(goBack);
    return () => void phone.onBack.delete(goBack);
  },
}));

const pressBack = () => act(() => [...phone.onBack].at(-1)?.());

beforeEach(() => {
  phone.isFocused = true;
  phone.replace.mockClear();
});

it('goes one step back with the phone’s Back, keeps the answers, and ends on the welcome screen', async () => {
  const { result } = renderHook(useOnboarding);
  act(() => result.current.change({ medicationName: 'Amoxicillin' }));
  act(() => result.current.handlePrimary());
  await vi.waitFor(() => expect(result.current.step).not.toBe('profile'), { timeout: 5000 });
  await vi.waitFor(() => expect(result.current.running).toBeNull());

  pressBack();
  expect(result.current.step).toBe('profile');
  expect(result.current.answers.medicationName).toBe('Amoxicillin');
  expect(phone.replace).not.toHaveBeenCalled();
  pressBack();
  expect(phone.replace.mock.calls).toEqual([['/(auth)/welcome']]);
});

it('leaves the phone’s Back to a screen that has opened above it', () => {
  const { rerender } = renderHook(useOnboarding);
  phone.isFocused = false;
  rerender();
  pressBack();
  expect(phone.replace).not.toHaveBeenCalled();
});
