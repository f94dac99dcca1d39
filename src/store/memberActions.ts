import { canUserCareForDependent, isDependentMember } from '@/domain/access';
import { changeEach } from '@/domain/change';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { newRecordId } from './recordIds';
import type { StoreContext } from './storeContext';
import { isStoreViewerOrganizer, mutationOf, resolveStoreViewer, storeText } from './storeHelpers';
import type { FamilyActions } from './storeState';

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

export function createMemberActions({ get, persistAndQueue }: StoreContext): MemberActions {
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
      const next = withMember(snapshot, allowed);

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

      const next = withMember(snapshot, { ...member, isArchived: true });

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

      const next = withMember(snapshot, { ...member, isArchived: false });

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

function withMember(snapshot: AppSnapshot, changed: FamilyMember): AppSnapshot {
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
