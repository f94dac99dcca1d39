import { tCore } from '@/core/texts';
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

function describeOutcome({ status, skipReason, note, takenAtIso }: IntakeSlot, lng: string): string {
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
  if (takenAtIso) return tCore('history.takenAt', { ...texts, time: takenAtIso });
  return tCore('history.planned', texts);
}
