import { resolveMemberAvatarSource } from '@/design/avatars/memberAvatars';
import type { FamilyMember } from '@/domain/records/member';
import { Avatar, type AvatarProps } from './Avatar';

interface MemberAvatarProps extends Pick<AvatarProps, 'size' | 'bordered'> {
  member: FamilyMember;
}

export function MemberAvatar({ member, ...look }: MemberAvatarProps) {
  return (
    <Avatar
      {...look}
      name={member.name}
      initials={member.initials}
      source={resolveMemberAvatarSource(member)}
      isPet={member.role === 'PET_NO_DEVICE'}
    />
  );
}
