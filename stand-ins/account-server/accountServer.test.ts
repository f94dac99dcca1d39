import { describe, expect, it } from 'vitest';
import type { SyncPushRequest } from '@/data/server/types';
import { encodePrivateVaultForWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { aMedicine, aMember, aSlot, aSnapshot } from '../../tests/fixtures/smallFamily';
import { startInProcess } from './startInProcess';

/**
 * The tests look at shared records only, so each full push carries this empty private part.
 */
const noPrivateRecords: PrivateVault = {
  ownerMemberId: '',
  medications: [],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};

/**
 * The records travel in fullState; the one mutation only lends its id, which the server reports
 * back as applied. A baseVersion of 0 suits a first push and is out of date once the server holds
 * something.
 */
function fullPush(snapshot: AppSnapshot, baseVersion = 0): SyncPushRequest {
  return {
    baseVersion,
    mutations: [
      {
        clientMutationId: 'm1',
        entityType: 'settings',
        entityId: 'family',
        operation: 'UPDATE',
        payload: {},
      },
    ],
    fullState: encodeSnapshotForWire(snapshot),
    privateState: encodePrivateVaultForWire(noPrivateRecords),
  };
}

describe('a session', () => {
  it('begins with the code, which serves once', async () => {
    const { server, client } = startInProcess();
    // The space and the capital are deliberate: the code is later found under the plain address,
    // and asking again with that address runs into the waiting time.
    expect(await client.startEmailOtp(' Anna@Example.org')).toMatchObject({
      data: { expiresInSeconds: 600 },
    });
    expect(await client.startEmailOtp('anna@example.org')).toMatchObject({
      status: 429,
      retryAfterSeconds: 30,
    });
    const code = server.codeFor('anna@example.org') ?? '';
    // A wrong code is refused without using up the right one, which still works on the next line.
    expect(await client.verifyEmailOtp('anna@example.org', 'x')).toMatchObject({ status: 400 });
    expect(await client.verifyEmailOtp('anna@example.org', code)).toMatchObject({
      data: { user: { email: 'anna@example.org' }, authMode: 'bearer' },
    });
    // A used code gives 410, unlike the 400 for a wrong one.
    expect(await client.verifyEmailOtp('anna@example.org', code)).toMatchObject({ status: 410 });
  });

  it('is renewed, and the same attempt gets the same tokens again', async () => {
    const { server, client } = startInProcess();
    const { accessToken = '', refreshToken = '' } = server.signIn('anna@example.org');
    // The last argument names the attempt. A device that lost the answer can repeat it with the
    // same name and get equal tokens, while a new name with the used refresh token gets 401.
    const renewed = await client.refreshToken(refreshToken, 'Phone', 'ref_1');
    expect(await client.refreshToken(refreshToken, 'Phone', 'ref_1')).toEqual(renewed);
    expect(await client.refreshToken(refreshToken, 'Phone', 'ref_2')).toMatchObject({ status: 401 });
    expect(await client.listSessions(accessToken)).toMatchObject({ status: 401 });
  });
});

describe('synchronisation', () => {
  it('takes a whole family and gives it back, record by record or whole', async () => {
    const { server, client } = startInProcess();
    const { accessToken = '' } = server.signIn('anna@example.org');
    const family = aSnapshot({ cabinetMedicines: [aMedicine()] });
    expect(await client.pushSync(accessToken, fullPush(family))).toMatchObject({
      data: { appliedMutationIds: ['m1'], serverVersion: 3 },
    });

    // The push left three shared entries. A page of two ends at cursor 2 with more to come, and
    // the next pull from 2 brings exactly the one that remains.
    const page = await client.pullSyncDelta(accessToken, 0, 0, undefined, 2);
    expect(page).toMatchObject({ data: { hasMore: true, sharedCursor: 2, scopeChanged: false } });
    const rest = await client.pullSyncDelta(accessToken, 2);
    expect(rest).toMatchObject({
      data: { hasMore: false, sharedCursor: 3, sharedDeltas: [{ entityVersion: 1 }] },
    });
    expect(await client.pullSync(accessToken, 0)).toMatchObject({
      data: {
        hasChanges: true,
        state: { spaceName: 'Home', language: 'EN', members: [{ id: 'member_anna' }] },
      },
    });
    // The base is still 0 while the server is at 3, so nothing is applied, and the refusal brings
    // the server's state along.
    expect(await client.pushSync(accessToken, fullPush(family))).toMatchObject({
      code: 'SYNC_CONFLICT',
      conflict: { serverVersion: 3, state: { members: [{ id: 'member_anna' }] } },
    });
  });

  it('counts units of two devices together, and decides between other changes', async () => {
    const { server, client } = startInProcess();
    const { accessToken = '' } = server.signIn('anna@example.org');
    const taken = aSlot({ status: 'TAKEN', updatedAtEpochMs: 20 });
    // The medicine begins with 30 units and the slot is already taken. This push ends at sequence
    // 4, so the first change below gets 5.
    await client.pushSync(
      accessToken,
      fullPush(aSnapshot({ cabinetMedicines: [aMedicine()], intakeSlots: [taken] })),
    );
    const stock = { vaultKind: 'shared', entityType: 'cabinet_medicine', entityId: 'cab_paracetamol' };
    const slot = { vaultKind: 'shared', entityType: 'intake_slot', entityId: taken.id };
    // Stock changes add up even from the same base version: 30 - 2 = 28, then 28 - 1 = 27. The
    // repeated "b" is recognised by its id and leaves 27. For the slot, "c" builds on version 0
    // and loses to the server's version 1, "d" deletes it, "e" comes too late to bring it back,
    // and "f" sends a member where a slot belongs.
    const mutations = [
      { ...stock, clientMutationId: 'a', operation: 'STOCK_DELTA', baseEntityVersion: 1, stockDelta: -2 },
      { ...stock, clientMutationId: 'b', operation: 'STOCK_DELTA', baseEntityVersion: 1, stockDelta: -1 },
      { ...stock, clientMutationId: 'b', operation: 'STOCK_DELTA', baseEntityVersion: 1, stockDelta: -1 },
      { ...slot, clientMutationId: 'c', operation: 'UPSERT', baseEntityVersion: 0, payload: aSlot() },
      { ...slot, clientMutationId: 'd', operation: 'DELETE', baseEntityVersion: 1 },
      { ...slot, clientMutationId: 'e', operation: 'UPSERT', baseEntityVersion: 1, payload: taken },
      { ...slot, clientMutationId: 'f', operation: 'UPSERT', baseEntityVersion: 2, payload: aMember() },
    ];
    const answer = await client.pushSyncDelta(accessToken, { mutations });
    // Results come in the order of the mutations. Only the three applied ones take a new sequence
    // number, so the cursor moves from 4 to 7.
    expect(answer).toMatchObject({
      data: {
        sharedCursor: 7,
        results: [
          { outcome: 'APPLIED', serverSeq: 5, entity: { payload: { remainingUnits: 28 } } },
          { outcome: 'APPLIED', serverSeq: 6, entity: { payload: { remainingUnits: 27 } } },
          { outcome: 'DUPLICATE_IGNORED', entity: { payload: { remainingUnits: 27 } } },
          { outcome: 'CONFLICT_SERVER_WINS', entity: { payload: { status: 'TAKEN' } } },
          { outcome: 'APPLIED', serverSeq: 7, deleted: true },
          { outcome: 'CONFLICT_TOMBSTONE_WINS', entity: { deleted: true } },
          { outcome: 'REJECTED' },
        ],
      },
    });
  });

  it('can be without its delta part', async () => {
    // Signing in still works here; the delta address answers 404, as on a server that does not
    // know it.
    const { server, client } = startInProcess({ hasDeltaSync: false });
    const { accessToken = '' } = server.signIn('anna@example.org');
    expect(await client.pullSyncDelta(accessToken, 0)).toMatchObject({ status: 404 });
  });
});
