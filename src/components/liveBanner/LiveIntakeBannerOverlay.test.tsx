import { fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { Moment } from '@/domain/intakes/slotMoment';
import type { LiveIntakeBannerPayload } from '@/notifications/types';
import { LiveIntakeBannerOverlay } from './LiveIntakeBannerOverlay';

vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

beforeEach(() => {
  syncI18nLocale('en');
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 1, 23, 20) });
});
afterEach(() => void vi.useRealTimers());

const intake: LiveIntakeBannerPayload = {
  slotId: 's1',
  medicationName: 'Magnesium',
  doseLabel: '1 tablet',
  mealLabel: '',
  memberName: 'Anna',
  scheduledTime: '23:00',
  medicationForm: 'TABLET',
};

function show(payload: LiveIntakeBannerPayload | null, dueAt?: Moment) {
  const calls: unknown[][] = [];
  const record =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args]);
  const overlay = (shown: LiveIntakeBannerPayload | null) => (
    <LiveIntakeBannerOverlay
      payload={shown}
      dueAt={dueAt}
      onMarkTaken={record('take')}
      onSnooze={record('snooze')}
      onOpenDetails={record('details')}
      onDismiss={record('dismiss')}
    />
  );
  const { rerender } = render(overlay(payload));
  return { calls, change: (next: LiveIntakeBannerPayload | null) => rerender(overlay(next)) };
}

const press = (button: string) => fireEvent.click(screen.getByTestId(`live-banner-${button}`));

it('snoozes to the time that stands on the choice, across midnight too', () => {
  const { calls } = show(intake);
  expect(screen.getByText('1 tablet')).toBeTruthy();
  expect(screen.queryByTestId('live-banner-snooze-15')).toBeNull();
  press('snooze-btn');
  expect(screen.getByTestId('live-banner-snooze-30').textContent).toContain('at 23:50');
  expect(screen.getByTestId('live-banner-snooze-60').textContent).toContain('tomorrow 00:20');
  press('snooze-60');
  expect(calls).toEqual([['snooze', 's1', '00:20', 60, '2026-06-02']]);
  expect(screen.queryByTestId('live-banner-snooze-15')).toBeNull();
});

it('never snoozes into the past, however long the choices were open', () => {
  const { calls } = show(intake);
  press('snooze-btn');
  vi.setSystemTime(new Date(2026, 5, 1, 23, 40));
  press('snooze-15');
  press('snooze-btn');
  expect(calls).toEqual([['snooze', 's1', '23:55', 15, '2026-06-01']]);
});

it('snoozes an intake that rang in advance from its own time', () => {
  const { calls } = show(intake, { dateIso: '2026-06-01', timeHHmm: '23:50' });
  press('snooze-btn');
  expect(screen.getByTestId('live-banner-snooze-15').textContent).toContain('tomorrow 00:05');
  press('snooze-15');
  expect(calls).toEqual([['snooze', 's1', '00:05', 15, '2026-06-02']]);
});

it('reports each button once, and shows no details of a test', () => {
  const { calls, change } = show(intake);
  press('take-btn');
  press('details-btn');
  press('close-btn');
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' });
  expect(calls).toEqual([['take', 's1'], ['details', 's1'], ['dismiss'], ['dismiss']]);

  change({ ...intake, isTest: true, isRepeat: true });
  expect(screen.queryByTestId('live-banner-details-btn')).toBeNull();
  expect(screen.getByText('Repeat reminder')).toBeTruthy();
  change(null);
  expect(screen.queryByRole('dialog')).toBeNull();
});

it('closes the choices when another intake takes the place', () => {
  const { change } = show(intake);
  press('snooze-btn');
  change({ ...intake, slotId: 's2' });
  expect(screen.queryByTestId('live-banner-snooze-15')).toBeNull();
});

it('has a screen reader say which intake has taken the place of the answered one', () => {
  const { change } = show(intake);
  change({ ...intake, slotId: 's2', doseLabel: '2 tablets' });
  expect(document.activeElement?.getAttribute('aria-label')).toContain('Anna, Magnesium, 2 tablets, 23:00');
});
