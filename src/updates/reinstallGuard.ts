import { tCore } from '@/core/texts';
import type { AppSnapshot } from '@/domain/records/snapshot';

/*
 * Some packages cannot be installed over the running app: it must be removed first, and everything goes that exists
 * only on this device. The guard finds out whether that is so and whether anything would be lost, and says which
 * notice the user gets. It sees the app only through what its caller hands in.
 */

export type UnsyncedReason =
  | 'local_only_account'
  | 'missing_account_context'
  | 'storage_inspection_failed'
  | 'pending_outbox'
  | 'local_drafts'
  | 'unuploaded_photos'
  | 'sync_in_flight'
  | 'sync_error'
  | 'offline'
  | 'never_synced_local_data';

export interface UnsyncedInspectInput {
  accountId: string | null;
  authMode: string;
  /** Null when nobody knows. */
  isOnline: boolean | null;
  syncStatus: string;
  syncError: string | null;
  lastSyncedMs?: number | null;
  snapshot?: AppSnapshot;
  inMemoryOutboxCount?: number;
  inMemoryDraftsCount?: number;
  readOutbox(accountId: string): Promise<unknown>;
  readDrafts(accountId: string): Promise<unknown>;
}

export interface UnsyncedInspection {
  status: 'clean' | 'unsynced' | 'uncertain';
  requiresWarning: boolean;
  reasons: UnsyncedReason[];
  outboxCount: number;
  draftsCount: number;
  unuploadedPhotosCount: number;
}

export interface ReinstallGuardOptions {
  /** Called anew for each look at the state. */
  getInspectInput(): UnsyncedInspectInput;
  attemptSync?(): Promise<{ ok: boolean; error?: string }>;
  autoTrySync?: boolean;
}

export interface ReinstallDecision {
  decision: 'ready_standard_reinstall' | 'warn_unsynced_data';
  showUnsyncedWarning: boolean;
  noticeTitle: string;
  noticeBody: string;
  actions: ('sync' | 'continue_without_saving' | 'update_later')[];
  requiresExplicitConfirmForContinue: boolean;
  syncAttempted: boolean;
  syncSucceeded: boolean;
  inspection: UnsyncedInspection;
}

/** What the notices before a reinstallation say. */
export interface ReinstallGuardCopy {
  unsyncedTitle: string;
  unsyncedBody: string;
  standardTitle: string;
  standardBody: string;
  continueConfirmTitle: string;
  continueConfirmBody: string;
}

/** With these, a synchronisation could not help. */
const SYNC_IS_FUTILE: readonly UnsyncedReason[] = [
  'offline',
  'local_only_account',
  'missing_account_context',
];

/** The release says so, or it is signed by another key than the installed app. */
export function doesApkUpdateRequireReinstall(update: {
  requiresReinstallFlag?: unknown;
  targetSignerSha256?: string;
  installedSignerSha256?: string;
}): boolean {
  if (update.requiresReinstallFlag === true) return true;
  const target = hexDigitsOf(update.targetSignerSha256);
  const installed = hexDigitsOf(update.installedSignerSha256);
  return target !== '' && installed !== '' && target !== installed;
}

/** Tells what would be lost with the app. A storage that cannot be read makes that uncertain. */
export async function inspectUnsyncedDataState(input: UnsyncedInspectInput): Promise<UnsyncedInspection> {
  const { accountId, inMemoryOutboxCount = 0, inMemoryDraftsCount = 0 } = input;
  const unuploadedPhotosCount = countUnuploadedPhotos(input.snapshot);
  const isLocalOnly = input.authMode === 'local-only';
  if (!accountId?.trim()) {
    return {
      status: 'uncertain',
      requiresWarning: true,
      reasons: reasonsThatHold([
        ['local_only_account', isLocalOnly],
        ['missing_account_context', true],
      ]),
      outboxCount: inMemoryOutboxCount,
      draftsCount: inMemoryDraftsCount,
      unuploadedPhotosCount,
    };
  }

  const stored = await countStored(input, accountId);
  const outboxCount = Math.max(stored?.outbox ?? 0, inMemoryOutboxCount);
  const draftsCount = Math.max(stored?.drafts ?? 0, inMemoryDraftsCount);
  const reasons = reasonsThatHold([
    ['local_only_account', isLocalOnly],
    ['storage_inspection_failed', stored === null],
    ['pending_outbox', outboxCount > 0],
    ['local_drafts', draftsCount > 0],
    ['unuploaded_photos', unuploadedPhotosCount > 0],
    ['sync_in_flight', input.syncStatus === 'syncing'],
    ['sync_error', input.syncStatus === 'error' || Boolean(input.syncError?.trim())],
    ['offline', input.syncStatus === 'offline' || input.isOnline === false],
    ['never_synced_local_data', input.lastSyncedMs == null && hasAnyLocalMedicalData(input.snapshot)],
  ]);
  const isUncertain = stored === null || input.isOnline === null;
  const status = isUncertain ? 'uncertain' : reasons.length > 0 ? 'unsynced' : 'clean';
  return {
    status,
    requiresWarning: status !== 'clean',
    reasons,
    outboxCount,
    draftsCount,
    unuploadedPhotosCount,
  };
}

/** Tries to synchronise where that can help, and then decides by what is left. */
export async function prepareReinstallUpdate({
  getInspectInput,
  attemptSync,
  autoTrySync = true,
}: ReinstallGuardOptions): Promise<ReinstallDecision> {
  const before = await inspectUnsyncedDataState(getInspectInput());
  const wasClean = before.status === 'clean';
  const canHelp = !wasClean && !before.reasons.some((reason) => SYNC_IS_FUTILE.includes(reason));
  const attempt = autoTrySync && canHelp ? attemptSync : undefined;
  const syncAttempted = attempt !== undefined;
  const syncSucceeded = attempt ? await succeeds(attempt) : wasClean;

  // What counts is the state now: the user may have changed something meanwhile.
  const inspection = await inspectUnsyncedDataState(getInspectInput());
  const copy = getReinstallGuardCopy(getInspectInput().snapshot?.language);
  if (inspection.status === 'clean' && (!syncAttempted || syncSucceeded)) {
    return {
      decision: 'ready_standard_reinstall',
      showUnsyncedWarning: false,
      noticeTitle: copy.standardTitle,
      noticeBody: copy.standardBody,
      actions: [],
      requiresExplicitConfirmForContinue: false,
      syncAttempted,
      syncSucceeded: true,
      inspection,
    };
  }
  return {
    decision: 'warn_unsynced_data',
    showUnsyncedWarning: true,
    noticeTitle: copy.unsyncedTitle,
    noticeBody: copy.unsyncedBody,
    actions: ['sync', 'continue_without_saving', 'update_later'],
    requiresExplicitConfirmForContinue: true,
    syncAttempted,
    syncSucceeded,
    inspection,
  };
}

/** In the given language, or else the active one. */
export function getReinstallGuardCopy(language?: string): ReinstallGuardCopy {
  const options = { ns: 'notifications', lng: language } as const;
  return {
    unsyncedTitle: tCore('reinstall.unsyncedTitle', options),
    unsyncedBody: tCore('reinstall.unsyncedBody', options),
    standardTitle: tCore('reinstall.standardTitle', options),
    standardBody: tCore('reinstall.standardBody', options),
    continueConfirmTitle: tCore('reinstall.continueConfirmTitle', options),
    continueConfirmBody: tCore('reinstall.continueConfirmBody', options),
  };
}

/** Counts the medicines whose photo is only on this device. */
export function countUnuploadedPhotos(snapshot: AppSnapshot | undefined): number {
  const medicines = snapshot?.cabinetMedicines;
  if (!Array.isArray(medicines)) return 0;
  return medicines.filter(({ photoBase64, photoUrl }) => photoBase64?.trim() && !photoUrl?.trim()).length;
}

/** Members, weights and settings alone are no loss worth a warning. */
function hasAnyLocalMedicalData(snapshot: AppSnapshot | undefined): boolean {
  if (!snapshot) return false;
  const { cabinetMedicines, medications, intakeSlots, careEvents, shoppingItems } = snapshot;
  return [cabinetMedicines, medications, intakeSlots, careEvents, shoppingItems].some(
    (records) => lengthOf(records) > 0,
  );
}

/** Gives null when either list cannot be read: then nothing is known of both. */
async function countStored({ readOutbox, readDrafts }: UnsyncedInspectInput, accountId: string) {
  try {
    const [outbox, drafts] = await Promise.all([readOutbox(accountId), readDrafts(accountId)]);
    return { outbox: lengthOf(outbox), drafts: lengthOf(drafts) };
  } catch {
    return null;
  }
}

async function succeeds(attempt: NonNullable<ReinstallGuardOptions['attemptSync']>): Promise<boolean> {
  try {
    return (await attempt()).ok;
  } catch {
    return false;
  }
}

function reasonsThatHold(reasons: readonly (readonly [UnsyncedReason, boolean])[]): UnsyncedReason[] {
  return reasons.flatMap(([reason, holds]) => (holds ? [reason] : []));
}

function lengthOf(list: unknown): number {
  return Array.isArray(list) ? list.length : 0;
}

function hexDigitsOf(digest = ''): string {
  return digest.replace(/[^0-9a-f]/gi, '').toUpperCase();
}
