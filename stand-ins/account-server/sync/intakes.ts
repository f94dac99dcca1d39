import type { JsonObject } from '@/data/wire/readJson';
import { type Decision, isOutdated, type Mutation, timeOf } from './mutation';
import { findEntity, type Vault, writeEntity } from './vault';

/*
 * The README's rules for intakes. `other` is the sender's other vault: while a course is being hidden or shown, and
 * until all his devices know of it, an intake may lie in both. It is one intake all the same.
 */

const SKIP_OR_MOVE = ['SKIP', 'UNDO_SKIP', 'RESCHEDULE'];

export function deleteIntake(vault: Vault, other: Vault, mutation: Mutation): Decision {
  const { entityId } = mutation;
  const own = findEntity(vault, 'intake_slot', entityId);
  const isOnlyCopy = findEntity(other, 'intake_slot', entityId)?.payload?.status !== own?.payload?.status;
  const isAnswered = own?.payload?.status === 'TAKEN' || own?.payload?.status === 'MISSED';
  return isAnswered && isOnlyCopy && isOutdated(mutation, own)
    ? ['CONFLICT_SERVER_WINS', own]
    : ['APPLIED', writeEntity(vault, 'intake_slot', entityId, null)];
}

export function upsertIntake(vault: Vault, other: Vault, mutation: Mutation, sent: JsonObject): Decision {
  const { entityId, opReason } = mutation;
  const own = findEntity(vault, 'intake_slot', entityId);
  const twin = findEntity(other, 'intake_slot', entityId);
  const held = truerCopy(own?.payload, twin?.payload);
  const write = (intake: JsonObject | null) => {
    if (twin?.payload) writeEntity(other, 'intake_slot', entityId, intake);
    return writeEntity(vault, 'intake_slot', entityId, intake);
  };

  const isKnown = Boolean(held) && held === own?.payload && !isOutdated(mutation, own);
  // A device that hides or shows a course brings its history along, as far as it knows it.
  const takenBackAtMs = Math.max(own?.takenBackAtMs ?? -1, twin?.takenBackAtMs ?? -1);
  if (!opReason && !isKnown && sent.status === 'TAKEN' && timeOf(sent) <= takenBackAtMs) {
    return ['CONFLICT_SERVER_WINS', write(held ?? null)];
  }

  if (!held) {
    const isAnswer = opReason === 'MARK_TAKEN' || opReason === 'SKIP';
    const isRefused = opReason === 'UNDO_TAKEN' ? own || twin : isOutdated(mutation, own) && !isAnswer;
    if (isRefused) return ['CONFLICT_TOMBSTONE_WINS', write(null)];
    return [isOutdated(mutation, own) ? 'CONFLICT_MERGED' : 'APPLIED', write(sent)];
  }

  if (wins(sent, held, opReason, isKnown)) {
    const written = write(sent);
    if (opReason === 'UNDO_TAKEN') written.takenBackAtMs = timeOf(sent);
    return [isKnown ? 'APPLIED' : 'CONFLICT_MERGED', written];
  }
  // The second mark is not lost on an undo that was made before it.
  const isSecondMark = opReason === 'MARK_TAKEN' && timeOf(sent) > timeOf(held);
  return ['CONFLICT_SERVER_WINS', write(isSecondMark ? { ...held, updatedAtEpochMs: timeOf(sent) } : held)];
}

/** They may differ: the others of the family go on planning a hidden course, and cannot reach its owner's vault. */
function truerCopy(own: JsonObject | null | undefined, twin: JsonObject | null | undefined) {
  if (!own || !twin) return own ?? twin;
  if (own.status === 'TAKEN') return own;
  return twin.status === 'TAKEN' || timeOf(twin) > timeOf(own) ? twin : own;
}

function wins(sent: JsonObject, held: JsonObject, opReason: string, isKnown: boolean): boolean {
  const isTaken = held.status === 'TAKEN';
  const lead = timeOf(sent) - timeOf(held);
  if (opReason === 'MARK_TAKEN') return !isTaken;
  if (opReason === 'UNDO_TAKEN') return isTaken && lead >= 0;
  if (SKIP_OR_MOVE.includes(opReason)) return !isTaken && (isKnown || lead >= 0 || isOnlyPlanned(held));

  // Nobody did this on purpose: the intake was planned, or has come along with its course.
  if (isKnown) return true;
  if (isTaken) return false;
  if (sent.status === 'TAKEN') return true;
  return lead > 0 && (isOnlyPlanned(held) || !isOnlyPlanned(sent));
}

function isOnlyPlanned({ status }: JsonObject): boolean {
  return status === 'UPCOMING' || status === 'DUE';
}
