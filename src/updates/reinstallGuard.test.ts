/*
 * Checks the guard that stands before a reinstallation: what it finds unsaved on the device, when
 * a reinstallation is needed at all, and which notice follows. The inspection cases change a few
 * fields of one fully synchronised state, so the changed fields alone explain the result. The
 * decision cases use two such states, one before and one after an attempt to synchronise.
 */
import { expect, it, vi } from 'vitest';
import { aMedicine, aSnapshot } from '../../tests/fixtures/smallFamily';
import {
  countUnuploadedPhotos,
  doesApkUpdateRequireReinstall,
  inspectUnsyncedDataState,
  prepareReinstallUpdate,
  type UnsyncedInspectInput,
} from './reinstallGuard';

const synced: UnsyncedInspectInput = {
  accountId: 'u1',
  authMode: 'authenticated',
  isOnline: true,
  syncStatus: 'synced',
  syncError: null,
  lastSyncedMs: 1,
  snapshot: aSnapshot({ language: 'EN' }),
  readOutbox: async () => [],
  readDrafts: async () => [],
};
/**
 * Serves both as a storage that cannot be read and as a synchronisation that breaks off.
 */
const fails = () => Promise.reject(new Error('Locked'));
/**
 * Empties the five lists that count as medical data, so a missing sync time alone gives no reason
 * to warn.
 */
const emptyFamily = aSnapshot({
  medications: [],
  cabinetMedicines: [],
  intakeSlots: [],
  careEvents: [],
  shoppingItems: [],
});

// Without an account the inspection returns before it reads the storage, so the failing outbox in
// the second row adds no reason. Otherwise the larger of the stored and the in-memory count is
// taken: 3 stored drafts against 1 in memory give 3. One unreadable list discards both, so the
// outbox that was read with 1 entry counts as 0. An unknown connection makes the state uncertain
// without naming a reason.
it.each<[string, Partial<UnsyncedInspectInput>, object]>([
  ['nothing', {}, { status: 'clean', requiresWarning: false, reasons: [] }],
  [
    'a user without an account',
    { accountId: null, authMode: 'local-only', inMemoryOutboxCount: 2, readOutbox: fails },
    {
      status: 'uncertain',
      reasons: ['local_only_account', 'missing_account_context'],
      outboxCount: 2,
      draftsCount: 0,
    },
  ],
  [
    'changes in memory only',
    { inMemoryOutboxCount: 2, readDrafts: async () => [1, 2, 3], inMemoryDraftsCount: 1 },
    { status: 'unsynced', reasons: ['pending_outbox', 'local_drafts'], outboxCount: 2, draftsCount: 3 },
  ],
  [
    'a storage that cannot be read',
    { readOutbox: async () => [1], readDrafts: fails },
    { status: 'uncertain', reasons: ['storage_inspection_failed'], outboxCount: 0 },
  ],
  ['a connection that nobody knows of', { isOnline: null }, { status: 'uncertain', reasons: [] }],
  ['no connection', { isOnline: false }, { status: 'unsynced', reasons: ['offline'] }],
  ['a running synchronisation', { syncStatus: 'syncing' }, { reasons: ['sync_in_flight'] }],
  ['a failed one', { syncStatus: 'conflict', syncError: 'Conflict' }, { reasons: ['sync_error'] }],
  [
    'data that never left the device',
    { lastSyncedMs: null, snapshot: aSnapshot({ cabinetMedicines: [aMedicine()] }) },
    { reasons: ['never_synced_local_data'] },
  ],
  ['a family without any data', { lastSyncedMs: null, snapshot: emptyFamily }, { status: 'clean' }],
])('inspects %s', async (_case, changes, expected) => {
  // Fields that a row leaves out are not compared, but a list of reasons must match in full, order
  // and length included.
  expect(await inspectUnsyncedDataState({ ...synced, ...changes })).toMatchObject(expected);
});

it('counts photos that are nowhere else', () => {
  // Only the first counts: its blank address is as good as none. The second is stored elsewhere
  // too, and the third has no photo.
  const photos = [
    aMedicine({ photoBase64: 'data', photoUrl: ' ' }),
    aMedicine({ photoBase64: 'data', photoUrl: 'https://kalvio.test/1' }),
    aMedicine({ photoBase64: ' ' }),
  ];
  expect(countUnuploadedPhotos(aSnapshot({ cabinetMedicines: photos }))).toBe(1);
});

// Only the boolean true counts as the flag, not the text "true". Digests are compared by their hex
// digits in one case, so "AB:12" equals "ab 12". If either digest is missing, no difference is
// assumed.
it.each([
  [{ requiresReinstallFlag: true, targetSignerSha256: 'ab', installedSignerSha256: 'ab' }, true],
  [{ requiresReinstallFlag: 'true' }, false],
  [{ targetSignerSha256: 'AB:12', installedSignerSha256: 'ab 12' }, false],
  [{ targetSignerSha256: 'AB:12', installedSignerSha256: 'ab13' }, true],
  [{ targetSignerSha256: 'AB:12' }, false],
])('whether %o needs a reinstall: %s', (update, expected) => {
  expect(doesApkUpdateRequireReinstall(update)).toBe(expected);
});

/** The state before and after the attempt to synchronise. */
function decide(before: Partial<UnsyncedInspectInput>, after = before, sync = async () => ({ ok: true })) {
  let current = before;
  // The state switches as soon as the attempt is called, even if it then fails. This allows the
  // case where nothing is left unsaved and yet the attempt did not succeed.
  const attemptSync = vi.fn(() => {
    current = after;
    return sync();
  });
  // Reads the current state at each call, since the guard inspects once before the attempt and
  // again after it.
  const getInspectInput = () => ({ ...synced, ...current });
  return { attemptSync, decision: prepareReinstallUpdate({ getInspectInput, attemptSync }) };
}
/**
 * Three waiting changes make the state unsynced for a reason that a synchronisation can remove, so
 * an attempt is made.
 */
const queued = { inMemoryOutboxCount: 3 };

// The standard notice needs a clean second inspection and, if an attempt was made, its success.
// Being offline or without an account rules the attempt out, because it could not help.
it.each<[string, Parameters<typeof decide>, string, object]>([
  ['all is synchronised', [{}], 'One-time reinstall required', { syncAttempted: false, syncSucceeded: true }],
  ['an attempt saves all', [queued, {}], 'One-time reinstall required', { syncAttempted: true }],
  [
    'an attempt leaves something',
    [queued, queued],
    'Unsynced data on this device',
    { syncAttempted: true, syncSucceeded: true },
  ],
  [
    'an attempt is refused, though nothing is left',
    [queued, {}, async () => ({ ok: false })],
    'Unsynced data on this device',
    { syncSucceeded: false },
  ],
  ['an attempt fails', [queued, {}, fails], 'Unsynced data on this device', { syncSucceeded: false }],
  [
    'there is no connection',
    [{ ...queued, syncStatus: 'offline' }],
    'Unsynced data on this device',
    { syncAttempted: false, requiresExplicitConfirmForContinue: true },
  ],
  [
    'there is no account',
    [{ accountId: null }],
    'Unsynced data on this device',
    { syncAttempted: false, actions: ['sync', 'continue_without_saving', 'update_later'] },
  ],
])('when %s', async (_case, situation, noticeTitle, expected) => {
  const { attemptSync, decision } = decide(...situation);
  expect(await decision).toMatchObject({ noticeTitle, ...expected });
  // Ties the reported flag to what really happened: one call when an attempt is claimed, none
  // otherwise.
  expect(attemptSync).toHaveBeenCalledTimes((await decision).syncAttempted ? 1 : 0);
});
