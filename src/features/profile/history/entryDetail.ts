import { tCore } from '@/core/texts';
import { takenAtOf } from '@/domain/intakes/takenTime';
import { firstWord } from '@/domain/members/firstWord';
import type { IntakeSlot } from '@/domain/records/course';
import { getSkipReasonLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';

/** Says how an intake went, and who logged it. */
export function entryDetail(slot: IntakeSlot, markedBy: FamilyMember | undefined, lng: string): string {
  const outcome = describeOutcome(slot, lng);
  if (!markedBy) return outcome;
  const name = firstWord(markedBy.name);
  return `${outcome} · ${tCore('history.markedBy', { ns: 'report', lng, name })}`;
}

function describeOutcome(slot: IntakeSlot, lng: string): string {
  const { status, skipReason, note } = slot;
  const texts = { ns: 'report' as const, lng };
  if (status === 'MISSED') {
    const reason = skipReason
      ? getSkipReasonLabel(skipReason, lng)
      : tCore('history.reasonUnspecified', texts);
    return tCore('history.missedReason', { ...texts, reason });
  }
  if (status === 'PRN') {
    const asNeeded = tCore('history.prnLabel', texts);
    return note ? `${asNeeded} · ${note}` : asNeeded;
  }
  const time = takenAtOf(slot);
  if (time) return tCore('history.takenAt', { ...texts, time });
  return tCore(status === 'TAKEN' ? 'doctor.intakeStatus.TAKEN' : 'history.planned', texts);
}
