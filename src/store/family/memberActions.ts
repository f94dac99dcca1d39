import { canUserCareForDependent, isDependentMember, isSaidToHaveNoDevice } from '@/domain/members/access';
import { accountOf, isUnbound, withoutAccount } from '@/domain/members/accountBinding';
import { changeEach } from '@/domain/records/change';
import type { FamilyMember } from '@/domain/records/member';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { newRecordId } from '../recordIds';
import { createOutboxMutation } from '../saving/persistenceQueue';
import type { StoreContext } from '../storeContext';
import {
  accessTokenOf,
  isStoreViewerOrganizer,
  mutationOf,
  resolveStoreViewer,
  storeText,
} from '../storeHelpers';
import type { FamilyActions } from '../storeState';

type MemberActions = Pick<
  FamilyActions,
  'addMember' | 'updateMember' | 'archiveMember' | 'restoreMember' | 'setDependentCaregivers'
>;

/** These say what a member is in the family, which only the organizer decides. */
const ORGANIZER_FIELDS = [
  'role',
  'hasOwnDevice',
  'isArchived',
  'accountUserId',
  'caregiverMemberIds',
] as const satisfies (keyof FamilyMember)[];

/** Of who has an account, no edit of his profile changes these: each has an action with a right of its own. */
const ACCOUNT_FIELDS = [
  'accountUserId',
  'isArchived',
  'intakeVisibility',
] as const satisfies (keyof FamilyMember)[];

export function createMemberActions({
  get,
  server,
  persistAndQueue,
  currentSessionEpoch,
}: StoreContext): MemberActions {
  /** Gives whether the account is out of the group. It may have left by itself, or have been removed before. */
  async function removeFromGroup(accessToken: string, userId: string): Promise<boolean> {
    const epoch = currentSessionEpoch();
    const overview = await server.getFamilyOverview(accessToken);
    if (epoch !== currentSessionEpoch()) return false;
    const isInGroup = overview.ok && overview.data.members.some((person) => person.userId === userId);
    const answer = isInGroup ? await server.removeFamilyMember(accessToken, userId) : overview;
    if (epoch !== currentSessionEpoch()) return false;
    if (!answer.ok) get().showToast(storeText('main.archiveNeedsServer'));
    return answer.ok;
  }

  return {
    async addMember(input) {
      const { snapshot, showToast } = get();
      const id = newRecordId(input.role === 'PET_NO_DEVICE' ? 'pet' : 'member');
      const member: FamilyMember = { ...input, id, updatedAtEpochMs: Date.now() };
      const viewer = resolveStoreViewer(get());
      const mayAdd =
        !viewer || viewer.role === 'ORGANIZER' || (viewer.role === 'HELPER' && isDependentMember(member));
      if (!mayAdd) {
        showToast(storeText('main.noPermAddMember'));
        return '';
      }

      const next = { ...snapshot, members: [...snapshot.members, member] };

      const isCurrent = await persistAndQueue(next, mutationOf('family_member', id, 'CREATE'));
      if (!isCurrent) return '';
      showToast(storeText('main.memberAdded', { name: member.name }));
      return id;
    },

    async updateMember(edited) {
      const { snapshot, showToast } = get();
      const stored = snapshot.members.find(({ id }) => id === edited.id);
      if (!stored) return false;
      const viewer = resolveStoreViewer(get());
      const isOrganizer = !viewer || viewer.role === 'ORGANIZER';
      const mayEdit = isOrganizer || viewer.id === stored.id || canUserCareForDependent(viewer, stored);
      if (!mayEdit) {
        showToast(storeText('main.noPermEditMember'));
        return false;
      }

      const allowed = isOrganizer ? edited : withFieldsOf(stored, edited, ORGANIZER_FIELDS);
      const hasAccount = !isUnbound(stored);
      if (hasAccount && isSaidToHaveNoDevice(allowed) && !isSaidToHaveNoDevice(stored)) {
        showToast(storeText('main.accountHasDevice'));
        return false;
      }

      const next = withMember(snapshot, hasAccount ? withFieldsOf(stored, allowed, ACCOUNT_FIELDS) : allowed);

      const isCurrent = await persistAndQueue(next, mutationOf('family_member', stored.id, 'UPDATE'));
      if (isCurrent) showToast(storeText('main.memberUpdated'));
      return isCurrent;
    },

    async archiveMember(memberId) {
      const { snapshot, showToast } = get();
      const member = snapshot.members.find(({ id }) => id === memberId);
      if (!isStoreViewerOrganizer(get())) {
        showToast(storeText('main.onlyOrganizerArchive'));
        return false;
      }
      if (!member) return false;
      const isActiveOrganizer = ({ role, isArchived }: FamilyMember) => role === 'ORGANIZER' && !isArchived;
      const others = snapshot.members.filter((other) => other !== member);
      if (member.role === 'ORGANIZER' && !others.some(isActiveOrganizer)) {
        showToast(storeText('main.cannotArchiveSoleOrganizer'));
        return false;
      }

      // Left in the group, he would go on receiving all that the family enters.
      const accessToken = accessTokenOf(get());
      if (accessToken && !isUnbound(member) && !(await removeFromGroup(accessToken, accountOf(member))))
        return false;

      const present = get().snapshot;
      const archived = present.members.find(({ id }) => id === memberId);
      if (!archived) return false;
      const next = withMember(present, { ...archived, isArchived: true });

      const isCurrent = await persistAndQueue(next, mutationOf('family_member', memberId, 'ARCHIVE'));
      if (isCurrent) showToast(storeText('main.memberArchived'));
      return isCurrent;
    },

    async restoreMember(memberId) {
      const { snapshot, showToast } = get();
      const member = snapshot.members.find(({ id }) => id === memberId);
      if (!isStoreViewerOrganizer(get())) {
        showToast(storeText('main.onlyOrganizerRestore'));
        return;
      }
      if (!member) return;

      // Who was removed is out of the group. His profile is free for the person whom it was made for.
      const next = withMember(snapshot, { ...withoutAccount(member), isArchived: false });

      const isCurrent = await persistAndQueue(next, mutationOf('family_member', memberId, 'RESTORE'));
      if (isCurrent) showToast(storeText('main.memberRestored', { name: member.name }));
    },

    async setDependentCaregivers(memberId, caregivers) {
      const { snapshot, showToast } = get();
      const member = snapshot.members.find(({ id }) => id === memberId);
      if (!isStoreViewerOrganizer(get())) {
        showToast(storeText('main.onlyOrganizerCaregivers'));
        return;
      }
      if (!member) return;

      const caregiverMemberIds = [...new Set(caregivers)];
      const next = withMember(snapshot, { ...member, caregiverMemberIds });

      const mutation = mutationOf('family_member', memberId, 'UPDATE_CAREGIVERS', { caregiverMemberIds });
      await persistAndQueue(next, mutation);
    },
  };
}

/** Tells the server of a member that no edit has changed, but what is known of the accounts. */
export function memberUpsert(memberId: string): OutboxMutation {
  return createOutboxMutation(mutationOf('family_member', memberId, 'UPSERT', { memberId }));
}

export function withMember(snapshot: AppSnapshot, changed: FamilyMember): AppSnapshot {
  const member = { ...changed, updatedAtEpochMs: Date.now() };
  return {
    ...snapshot,
    members: changeEach(snapshot.members, (other) => (other.id === member.id ? member : other)),
  };
}

/** Gives the edited record with some fields as they are stored, absent ones included. */
function withFieldsOf<Item extends object>(
  stored: Item,
  edited: Item,
  fields: readonly (keyof Item)[],
): Item {
  const result = { ...edited };
  for (const field of fields) {
    if (field in stored) result[field] = stored[field];
    else delete result[field];
  }
  return result;
}
