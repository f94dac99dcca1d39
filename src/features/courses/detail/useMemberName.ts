import { useAppTranslation } from '@/core/useAppTranslation';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Names the member in a line of text, as the family chose to see names. */
export function useMemberName(member: FamilyMember | undefined): string {
  const mode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const { t } = useAppTranslation('cabinet');
  return (member && formatMemberDisplayName(member, mode, true)) || t('courseDetail.profileFallback');
}
