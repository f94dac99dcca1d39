import { Text, type TextStyle } from 'react-native';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';

interface MemberLabelProps {
  member: FamilyMember | undefined;
  avatarSize: number;
  style: TextStyle;
}

/** Names the member as the family chose to see names, by his picture alone if so. */
export function MemberLabel({ member, avatarSize, style }: MemberLabelProps) {
  const mode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const { t } = useAppTranslation('today');
  if (member && mode === 'AVATAR_ONLY') {
    return <MemberAvatar member={member} size={avatarSize} />;
  }
  const name = member ? formatMemberDisplayName(member, mode) : t('common.profileFallback');
  return <Text style={style}>{name}</Text>;
}
