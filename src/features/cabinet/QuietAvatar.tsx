import { View } from 'react-native';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import type { FamilyMember } from '@/domain/records/member';

interface QuietAvatarProps {
  member: FamilyMember;
  size: number;
}

/** A member's small picture beside the name, which screen readers read instead. */
export function QuietAvatar({ member, size }: QuietAvatarProps) {
  return (
    <View aria-hidden>
      <MemberAvatar member={member} size={size} bordered={false} />
    </View>
  );
}
