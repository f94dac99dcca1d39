import { useState } from 'react';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow } from '@/design';
import { getEffectiveMemberVisibility } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import type { IntakeVisibility } from '@/domain/records/enumerations';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { openScreen } from '@/shell/navigation/openScreen';
import { roleIcon } from '../roleIcon';
import { DeviceRow } from './DeviceRow';
import type { MemberAccess } from './memberAccess';

interface AccessGroupProps {
  member: FamilyMember;
  access: MemberAccess;
  organizer: FamilyMember | undefined;
  onChangeRole: () => void;
}

const privacyTexts: Record<IntakeVisibility, TextKey<'family'>> = {
  PRIVATE: 'memberDetail.privacyShort.private',
  FAMILY_VIEW: 'memberDetail.privacyShort.family',
  FAMILY_SUPERVISED: 'memberDetail.privacyShort.supervised',
};

/** What the member may do in the family, what it sees of him, and how he gets a device. */
export function AccessGroup({ member, access, organizer, onChangeRole }: AccessGroupProps) {
  const { t, locale } = useAppTranslation('family');
  const [isDeviceOpen, setIsDeviceOpen] = useState(false);
  const { isOrganizerViewer, isSelfView, isDependent, offersDeviceInvite } = access;
  const visibility = getEffectiveMemberVisibility(member);
  const ownsPrivacy = isSelfView && !isDependent;
  return (
    <SettingsGroup title={t('memberDetail.groups.accessAndRole')}>
      <SettingsRow
        icon={roleIcon(member.role)}
        title={t('memberDetail.rows.roleTitle')}
        subtitle={
          !member.hasOwnDevice && organizer
            ? t('memberDetail.rows.managedBy', { name: firstWord(organizer.name) })
            : undefined
        }
        rightValue={getRoleLabel(member.role, locale)}
        onPress={isOrganizerViewer ? onChangeRole : undefined}
        testID="member-role"
      />
      <SettingsRow
        icon={visibility === 'PRIVATE' ? 'sys-security' : 'sys-eye'}
        iconTone={ownsPrivacy ? 'primary' : 'neutral'}
        title={t('memberDetail.rows.privacyTitle')}
        rightValue={t(privacyTexts[visibility] ?? privacyTexts.FAMILY_VIEW)}
        onPress={ownsPrivacy ? () => openScreen('/profile/privacy') : undefined}
        isLast={!offersDeviceInvite}
        testID="member-privacy"
      />
      {offersDeviceInvite && <DeviceRow member={member} expanded={isDeviceOpen} onExpand={setIsDeviceOpen} />}
    </SettingsGroup>
  );
}
