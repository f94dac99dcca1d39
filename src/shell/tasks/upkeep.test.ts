import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { appState } from '@/platform/appState';
import type { StoreData } from '@/store/storeState';
import { bannerOf } from '@/store/testing/bannerOf';
import { aCourse, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createUpkeep } from './upkeep';

beforeEach(
  () =>
    void vi.useFakeTimers({
      toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
      now: new Date('2025-03-03T12:00'),
    }),
);
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function setUp(authMode: StoreData['authMode'], preference = '') {
  let pushUpdate = () => {};
  const listeners = new Set<() => void>();
  vi.spyOn(appState, 'onChange').mockImplementation((listener) => {
    const call = () => listener('active');
    listeners.add(call);
    return () => void listeners.delete(call);
  });
  const { store, services } = await createTestServices(aSnapshot(), {
    state: { authMode },
    notifications: {
      subscribeForegroundUpdatePush: (listener) => {
        pushUpdate = () => listener({});
        return () => {};
      },
    },
  });
  await services.preferences.savePreference('auto_check_app_updates', preference);
  const done: string[] = [];
  store.setState({
    checkAppUpdates: async () => {
      done.push('updates');
      return { availableUpdate: null, latestApkRelease: null, otaResult: { status: 'unsupported' } };
    },
    ensureRollingSlotsAndAlarms: async () => void done.push('slots'),
    syncNow: async () => void done.push('sync'),
  });
  /** What is done until the moment, in order. */
  async function after(ms: number) {
    await vi.advanceTimersByTimeAsync(ms);
    return done.splice(0);
  }
  async function comeBack(ms: number) {
    await vi.advanceTimersByTimeAsync(ms);
    done.length = 0;
    for (const call of [...listeners]) call();
    return after(0);
  }
  return { ...createUpkeep(services), store, after, comeBack, pushUpdate: () => pushUpdate(), listeners };
}

it('looks for updates each half hour at most, and synchronises each ten seconds at most', async () => {
  const { start, after, comeBack } = await setUp('authenticated');
  start();
  expect(await after(2499)).toEqual([]);
  expect(await after(1)).toEqual(['updates']);
  expect(await comeBack(5000)).toEqual(['slots', 'sync']);
  expect(await comeBack(5000)).toEqual(['slots']);
  expect((await comeBack(30 * 60_000)).sort()).toEqual(['slots', 'sync', 'updates']);
});

it('leaves the update check out when it is switched off, unless the server tells of one', async () => {
  const { start, after, comeBack, pushUpdate } = await setUp('unauthenticated', '0');
  start();
  expect(await after(3000)).toEqual([]);
  expect(await comeBack(0)).toEqual(['slots']);
  pushUpdate();
  expect(await after(0)).toEqual(['updates']);
});

it('plans the intakes anew at midnight when the app stays open', async () => {
  const { start, after } = await setUp('local-only', '0');
  start();
  expect(await after(11 * 3_600_000)).toEqual([]);
  expect(await after(2 * 3_600_000)).toEqual(['slots']);
});

it('leaves nothing behind', async () => {
  const { start, after, listeners } = await setUp('local-only');
  start()();
  expect(await after(3000)).toEqual([]);
  expect(listeners.size).toBe(0);
});

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

it.each([
  ['today', '2025-03-03', ['2025-03-04', '2025-03-05']],
  ['tomorrow', '2025-03-04', ['2025-03-04', '2025-03-05']],
  ['a day gone by', '2025-03-01', ['2025-03-04', '2025-03-05']],
])('left on %s, Today shows the right day on the next two mornings', async (_case, chosen, shown) => {
  const { start, store, comeBack } = await setUp('local-only');
  const end = start();
  store.getState().setSelectedDate(chosen);
  for (const selectedDateIso of shown) {
    store.getState().setTodayQuickFilter('member_anna');
    await comeBack(DAY_MS);
    expect(store.getState()).toMatchObject({ selectedDateIso, todayQuickFilter: 'FOCUS' });
  }
  end();
});

it('never left, the page goes on to the new day once the night is over, without asking for the last evening', async () => {
  const { start, store, after } = await setUp('local-only', '0');
  const evening = aSlot({ scheduledTimeIso: '23:00' });
  store.setState({ snapshot: aSnapshot({ medications: [aCourse()], intakeSlots: [evening] }) });
  const shown = () => [store.getState().selectedDateIso, store.getState().liveIntakeBanner?.slotId];
  const end = start();
  await after(11 * HOUR_MS);
  store.getState().queueLiveIntakeBanner(bannerOf(evening.id));
  await after(3.9 * HOUR_MS);
  expect(shown()).toEqual(['2025-03-03', evening.id]);
  // Somebody has looked at it once more.
  store.getState().setSelectedDate('2025-03-03');
  await after(0.2 * HOUR_MS);
  expect(shown()).toEqual(['2025-03-04', undefined]);
  end();
});
