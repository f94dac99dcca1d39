import { useState } from 'react';
import { View } from 'react-native';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, BottomSheet, RadioButton, useTheme } from '@/design';
import { isDependentMember, NO_DEVICE_ROLES } from '@/domain/members/access';
import { isUnbound } from '@/domain/members/accountBinding';
import type { MemberRole } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { startSaving } from '@/shell/saving/startSaving';
import { groupServices } from '../group/groupServices';
import { roleIcon } from '../roleIcon';
import { changeRole } from './changeRole';

interface RoleOption {
  role: MemberRole;
  title: TextKey<'family'>;
  subtitle: TextKey<'family'>;
}

const ROLE_OPTIONS: readonly RoleOption[] = (
  [
    ['ORGANIZER', 'organizer'],
    ['HELPER', 'helper'],
    ['MEMBER_WITH_DEVICE', 'memberWithDevice'],
    ['ADULT_NO_DEVICE', 'adultNoDevice'],
    ['CHILD_NO_DEVICE', 'childNoDevice'],
  ] as const
).map(([role, name]) => ({
  role,
  title: `memberDetail.roles.${name}.title`,
  subtitle: `memberDetail.roles.${name}.subtitle`,
}));

interface RoleSheetProps {
  member: FamilyMember;
  isYetToJoin: boolean;
  visible: boolean;
  onClose: () => void;
}

export function RoleSheet({ member, isYetToJoin, visible, onClose }: RoleSheetProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const [refusal, setRefusal] = useState<string | null>(null);
  const { run } = useSingleFlight<MemberRole>();

  // Who has an account has a device.
  const options = ROLE_OPTIONS.filter(({ role }) => isUnbound(member) || !NO_DEVICE_ROLES.includes(role));

  const handleChangeRole = (role: MemberRole) =>
    startSaving(
      () =>
        run(role, async () => {
          setRefusal(null);
          const refused = await changeRole(member.id, role, groupServices);
          if (refused === null) onClose();
          else setRefusal(refused);
        }),
      setRefusal,
    );
  const close = () => {
    setRefusal(null);
    onClose();
  };
  return (
    <BottomSheet visible={visible} title={t('memberDetail.roleSheetTitle')} onClose={close}>
      {refusal && <Banner tone="error" message={refusal} />}
      {isYetToJoin && (
        <Banner
          tone={isDependentMember(member) ? 'info' : 'warning'}
          message={t('memberDetail.silentUntilJoined')}
        />
      )}
      <View role="radiogroup" aria-label={t('memberDetail.roleSheetTitle')} style={{ gap: spacing.sm }}>
        {options.map(({ role, title, subtitle }) => (
          <RadioButton
            key={role}
            label={t(title)}
            subtitle={t(subtitle)}
            icon={roleIcon(role)}
            selected={member.role === role}
            onSelect={() => handleChangeRole(role)}
          />
        ))}
      </View>
    </BottomSheet>
  );
}
