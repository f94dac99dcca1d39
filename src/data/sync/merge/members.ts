import { changeRecord } from '@/domain/records/change';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import type { PendingEdits } from './pendingEdits';
import { mergeRecords } from './records';

/**
 * A member keeps his account, whichever side knows of it, and the device its own user. What he shows the family
 * changes only by his own choice, never along with another edit of his record.
 */
export function mergeMembers(
  local: readonly FamilyMember[],
  server: readonly FamilyMember[],
  edits: PendingEdits,
): FamilyMember[] {
  const currentUserId = local.find(({ isCurrentUser }) => isCurrentUser)?.id;
  const merged = mergeRecords(local, server, 'family_member', edits, (ours, theirs) => {
    const isLater = (ours.updatedAtEpochMs ?? 0) > (theirs.updatedAtEpochMs ?? 0);
    const chosen = isLater || edits.isPending('family_member', ours.id) ? ours : theirs;
    const accountUserId = [chosen, ours, theirs].map((member) => member.accountUserId).find(trimmed);
    const { intakeVisibility } = edits.isPrivacyChosen(ours.id) || !theirs.accountUserId ? chosen : theirs;
    return accountUserId ? changeRecord(chosen, { accountUserId, intakeVisibility }) : chosen;
  });
  return merged.map((member) => changeRecord(member, { isCurrentUser: member.id === currentUserId }));
}
