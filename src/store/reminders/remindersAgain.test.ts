import { expect, it, vi } from 'vitest';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createKalvioStore } from '../createKalvioStore';
import { createTestStore } from '../testing/createTestStore';
import { loadRemindersAgain } from './remindersAgain';

const IN_AN_HOUR = Date.now() + 3_600_000;

it('what is put off is reminded of again after a restart, and of nobody who has signed out', async () => {
  const { store, services, restart } = await createTestStore(aSnapshot());
  await store.getState().renameSpace('Home');
  await store.getState().remindAgain('care_visit', IN_AN_HOUR);
  // A start may hear of a press before it has read what was put off until then.
  await createKalvioStore(services).getState().remindAgain('care_drops', IN_AN_HOUR);

  const restarted = await restart();
  const known = () => restarted.getState().remindAgainAt;
  await vi.waitFor(() => expect(known()).toEqual({ care_visit: IN_AN_HOUR, care_drops: IN_AN_HOUR }));
  await restarted.getState().logout();
  expect([known(), await loadRemindersAgain(services)]).toEqual([{}, {}]);
});
