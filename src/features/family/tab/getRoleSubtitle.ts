import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import { getEffectiveMemberVisibility, getMemberVisibilityLabel } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';

/** Says what a member is in the family: a pet's breed and clinic, a user's role, or who cares for the member. */
export function getRoleSubtitle(
  member: FamilyMember,
  activeMembers: readonly FamilyMember[],
  locale: LocaleCode,
): string {
  const options = { ns: 'family', lng: locale } as const;
  if (member.role === 'PET_NO_DEVICE') {
    const { breed, clinicName } = member.petMeta ?? {};
    return [breed, clinicName].map(trimmed).filter(Boolean).join(' · ') || tCore('common.petCard', options);
  }
  if (member.hasOwnDevice) {
    const visibility = getMemberVisibilityLabel(getEffectiveMemberVisibility(member), locale);
    return `${getRoleLabel(member.role, locale)} · ${visibility}`;
  }
  const organizer = activeMembers.find(({ role }) => role === 'ORGANIZER');
  const name = firstWord(organizer?.name ?? '') || tCore('common.organizerLower', options);
  return tCore('tab.managedBy', { ...options, name });
}
