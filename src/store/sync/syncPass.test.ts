import { expect, it, vi } from 'vitest';
import { createEmptyDeltaSyncMeta } from '@/data/sync/deltaMeta';
import { aCourse, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

it('a sent change leaves the disk only once the state is there that the server agreed to', async () => {
  const family = aSnapshot({
    members: [aMember({ accountUserId: 'user_anna' })],
    medications: [aCourse()],
    intakeSlots: [aSlot()],
  });
  const { store, services } = await createTestStore(family, {
    state: {
      authMode: 'authenticated',
      session: aSession(),
      lastSyncedMs: 1,
      deltaMeta: { ...createEmptyDeltaSyncMeta(), sharedCursor: 5 },
    },
    server: {
      pushSyncDelta: async () => ({
        ok: true,
        status: 200,
        data: { results: [], sharedCursor: 5, privateCursor: 0 },
      }),
    },
  });
  const { saveChanges, removeOutboxIds } = services.storage;
  const written: string[] = [];
  vi.spyOn(services.storage, 'saveChanges').mockImplementation((...args) => {
    written.push('state');
    return saveChanges(...args);
  });
  vi.spyOn(services.storage, 'removeOutboxIds').mockImplementation((...args) => {
    written.push('sent rows');
    return removeOutboxIds(...args);
  });
  await store.getState().markSlotTaken(aSlot().id);
  await vi.waitFor(() => expect(written).toEqual(['state', 'state', 'sent rows']));
});
