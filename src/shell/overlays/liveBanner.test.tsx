import { act, render, screen, within } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { bannerOf } from '@/store/testing/bannerOf';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { AppShellOverlays } from './AppShellOverlays';

vi.mock('expo-router', () => ({ router: {}, useSegments: () => [] }));
vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

const liveIntakeBanner = { ...bannerOf(aSlot().id), doseLabel: '2 tab.' };

it('the banner asks for the dose that somebody has changed since its alarm was planned', () => {
  const familyWith = (doseAmount: number) =>
    aSnapshot({ medications: [aCourse({ doseAmount })], intakeSlots: [aSlot()] });
  useKalvioStore.setState({ snapshot: familyWith(2), liveIntakeBanner });
  render(<AppShellOverlays />);
  screen.getByText('2 tab.');
  act(() => useKalvioStore.setState({ snapshot: familyWith(1) }));
  screen.getByText('1 tab.');
  expect(screen.queryByText('2 tab.')).toBeNull();
});

it('says above the next banner that the intake before it is marked', () => {
  useKalvioStore.setState({ liveIntakeBanner });
  render(<AppShellOverlays />);
  const message = within(screen.getByRole('dialog')).getByRole('status');
  act(() => useKalvioStore.getState().showToast('Taken: Aspirin'));
  expect(message.textContent).toBe('Taken: Aspirin');
});
