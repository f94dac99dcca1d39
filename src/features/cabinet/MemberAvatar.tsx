import { View } from 'react-native';
import { Avatar, resolveMemberAvatarSource } from '@/design';
import type { FamilyMember } from '@/domain/records/member';

interface MemberAvatarProps {
  member: FamilyMember;
  size: number;
}

/** A member's small picture beside the name, which screen readers read instead. */
export function MemberAvatar({ member, size }: MemberAvatarProps) {
  return (
    <View aria-hidden>
      <Avatar
        name={member.name}
        initials={member.initials}
        source={resolveMemberAvatarSource(member)}
        isPet={member.role === 'PET_NO_DEVICE'}
        size={size}
        bordered={false}
      />
    </View>
  );
}
