import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import type { MemberRole } from '@/domain/records/enumerations';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { settled } from '@/store/inBackground';
import { accessTokenOf, resolveStoreViewer } from '@/store/storeHelpers';
import type { GroupServices } from '../group/groupServices';
import { transferOrganizer } from '../group/transferOrganizer';

const ROLES_WITH_DEVICE: readonly MemberRole[] = ['ORGANIZER', 'HELPER', 'MEMBER_WITH_DEVICE'];

type Services = Pick<GroupServices, 'getState' | 'server'>;

/** Gives why the role stays as it is; an empty text where the store has said so itself. */
type Refusal = string;

/**
 * Gives a member another role. Null when he has it.
 *
 * 1. Only the organizer may, and the family's last organizer remains one.
 * 2. Another member becomes organizer only with an account, and takes the viewer's place: on the server, from where
 *    the members here learn of it, or, where nobody is signed in, at once.
 */
export async function changeRole(
  memberId: string,
  role: MemberRole,
  services: Services,
): Promise<Refusal | null> {
  const { snapshot, updateMember } = services.getState();
  const viewer = resolveStoreViewer(services.getState());
  const member = snapshot.members.find(({ id }) => id === memberId);
  if (!member) return '';
  if (viewer?.role !== 'ORGANIZER') return familyText('memberDetail.toasts.onlyOrganizerRoles');
  if (member.role === 'ORGANIZER' && role !== 'ORGANIZER' && !hasOtherOrganizer(snapshot.members, member)) {
    return familyText('memberDetail.toasts.transferOrganizerFirst');
  }
  if (role === 'ORGANIZER' && member.id !== viewer.id) return handOver(member, viewer, services);

  if (!(await updateMember(withRole(member, role)))) return '';
  const { showToast } = services.getState();
  showToast(familyText('memberDetail.toasts.roleUpdated', { role: getRoleLabel(role) }));
  return null;
}

async function handOver(
  member: FamilyMember,
  viewer: FamilyMember,
  services: Services,
): Promise<Refusal | null> {
  const { showToast, updateMember } = services.getState();
  if (!member.accountUserId) return familyText('memberDetail.toasts.transferRequiresAccount');
  if (accessTokenOf(services.getState())) {
    const outcome = await transferOrganizer(services, { targetUserId: member.accountUserId });
    if (!outcome.ok) return outcome.error;
    await settled(() => services.getState().reconcileCloudFamilyMembers(outcome.overview));
  } else {
    // Without a wait between them, so that a save holds both or neither.
    const changes = [updateMember(withRole(member, 'ORGANIZER')), updateMember(withRole(viewer, 'HELPER'))];
    if ((await Promise.all(changes)).includes(false)) return '';
  }
  showToast(familyText('memberDetail.toasts.organizerTransferredTo', { name: member.name }));
  return null;
}

function hasOtherOrganizer(members: readonly FamilyMember[], member: FamilyMember): boolean {
  return members.some(({ id, role, isArchived }) => id !== member.id && role === 'ORGANIZER' && !isArchived);
}

function withRole(member: FamilyMember, role: MemberRole): FamilyMember {
  return { ...member, role, hasOwnDevice: ROLES_WITH_DEVICE.includes(role) };
}

function familyText(key: TextKey<'family'>, values?: Record<string, string>): string {
  return tCore(key, { ...values, ns: 'family' });
}
