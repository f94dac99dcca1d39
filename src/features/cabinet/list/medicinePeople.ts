import type { LocaleCode } from '@/core/languages';
import { getExclusiveOwnerId } from '@/domain/cabinet/packs';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { cabinetText } from '../cabinetText';
import type { MedicineFacts } from '../medicineFacts';

export interface MedicinePeople {
  /** Who takes the medicine, each once. */
  consumers: readonly FamilyMember[];
  /** Who stands for it: the first who takes it, else the first it belongs to. */
  owner: FamilyMember | undefined;
  /** The only one who may take it. */
  exclusiveOwner: FamilyMember | undefined;
}

const NAMED_CONSUMERS = 2;

export function peopleOf(
  { medicine, consumers }: MedicineFacts,
  members: readonly FamilyMember[],
): MedicinePeople {
  const memberOf = (id: string | null | undefined) => members.find((member) => member.id === id);
  const takerIds = [...new Set(consumers.map(({ memberId }) => memberId))];
  const takers = takerIds.flatMap((id) => memberOf(id) ?? []).filter((member) => !member.isArchived);
  return {
    consumers: takers,
    owner: takers[0] ?? memberOf(medicine.ownerMemberIds?.[0]),
    exclusiveOwner: medicine.exclusiveToOwner ? memberOf(getExclusiveOwnerId(medicine)) : undefined,
  };
}

/** Says whose a medicine is that is not private. */
export function ownerText(
  { medicine }: MedicineFacts,
  { consumers, owner }: MedicinePeople,
  nameMode: MemberNameDisplayMode,
  locale: LocaleCode,
): string {
  if (medicine.exclusiveToOwner && owner) {
    const name = formatMemberDisplayName(owner, nameMode, true);
    return cabinetText('list.owner.personalPack', locale, { name });
  }
  const ownName = consumers.length === 0 && owner ? formatMemberDisplayName(owner, nameMode) : '';
  return ownName || cabinetText('list.owner.sharedCabinet', locale);
}

/** Names the first two who take the medicine, and counts the others. */
export function takenByText(
  consumers: readonly FamilyMember[],
  nameMode: MemberNameDisplayMode,
  locale: LocaleCode,
): string {
  const names = consumers
    .slice(0, NAMED_CONSUMERS)
    .map((member) => formatMemberDisplayName(member, nameMode, true))
    .join(', ');
  const extra = consumers.length - NAMED_CONSUMERS;
  if (extra > 0) return cabinetText('list.consumers.multipleExtra', locale, { names, extra });
  return cabinetText(extra === 0 ? 'list.consumers.multiple' : 'list.consumers.single', locale, { names });
}
