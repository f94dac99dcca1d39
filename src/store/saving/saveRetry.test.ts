import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { appState } from '@/platform/appState';
import type { ForegroundState } from '@/platform/appState/types';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import type { StoreData } from '../storeState';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

const MINUTE_MS = 60_000;
const watchers = new Set<(state: ForegroundState) => void>();

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(appState, 'onChange').mockImplementation((listener) => {
    watchers.add(listener);
    return () => void watchers.delete(listener);
  });
});
afterEach(() => {
  watchers.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function takenOnFullDisk(state: Partial<StoreData> = {}) {
  const family = aSnapshot({
    medications: [aCourse()],
    cabinetMedicines: [aMedicine()],
    intakeSlots: [aSlot()],
  });
  const syncScheduledAlarms = vi.fn(async () => 0);
  const test = await createTestStore(family, { state, notifications: { syncScheduledAlarms } });
  const saveChanges = vi
    .spyOn(test.services.storage, 'saveChanges')
    .mockRejectedValue(new Error('disk full'));
  await expect(test.store.getState().markSlotTaken(aSlot().id)).rejects.toThrow('disk full');
  return { ...test, saveChanges, syncScheduledAlarms, makeRoom: () => saveChanges.mockReset() };
}

const markSaved = { snapshot: { intakeSlots: [{ status: 'TAKEN' }] }, outbox: [{ operation: 'MARK_TAKEN' }] };

it('saves the mark within a minute once there is room, tells the alarms, and then rests', async () => {
  const { saved, saveChanges, syncScheduledAlarms, makeRoom } = await takenOnFullDisk();
  await vi.advanceTimersByTimeAsync(60 * MINUTE_MS);
  expect(saveChanges.mock.calls.length).toBeLessThan(70);

  makeRoom();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(await saved()).toMatchObject(markSaved);
  expect(syncScheduledAlarms).toHaveBeenCalled();

  await vi.advanceTimersByTimeAsync(10 * MINUTE_MS);
  expect(saveChanges).toHaveBeenCalledOnce();
  expect(watchers.size).toBe(0);
});

it('saves it when the app leaves the foreground', async () => {
  const { saved, makeRoom } = await takenOnFullDisk();
  makeRoom();
  for (const watcher of watchers) watcher('background');
  await vi.advanceTimersByTimeAsync(0);
  expect(await saved()).toMatchObject(markSaved);
});

it('saves it before an account takes the place of the family', async () => {
  const { store, saved, makeRoom } = await takenOnFullDisk();
  makeRoom();
  await store.getState().setAuthenticatedSession(aSession());
  expect(await saved('local')).toMatchObject(markSaved);
});

it('goes on trying after an invitation that led nowhere', async () => {
  const { store, saved, makeRoom } = await takenOnFullDisk({
    authMode: 'authenticated',
    session: aSession(),
  });
  expect(await store.getState().acceptFamilyInvite('FAM-1')).toMatchObject({ ok: false });
  makeRoom();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(await saved('user_anna')).toMatchObject(markSaved);
});

it('writes nothing on a device from which the user has signed out', async () => {
  const { store, saved, makeRoom } = await takenOnFullDisk();
  makeRoom();
  await store.getState().logout();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(await saved()).toEqual({ snapshot: null, outbox: [] });
  expect(watchers.size).toBe(0);
});
