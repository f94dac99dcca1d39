import { Text } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsCollapsibleRow, SettingsGroup, useTheme } from '@/design';
import { ChoiceRow } from './ChoiceRow';
import { changeSettings } from './changeSettings';
import type { Removal } from './groupActions';
import { InvitesBlock } from './InvitesBlock';
import { ArchivedMemberCard, MemberCard } from './MemberCards';
import type { FamilySettingsView } from './useFamilySettings';

interface MembersGroupProps {
  view: FamilySettingsView;
  isInviting: boolean;
  onInvite: () => void;
  onRevoke: (token: string) => void;
  onRemove: (removal: Removal) => void;
}

/** Who belongs to the family, who is invited, and who has left it. */
export function MembersGroup({ view, onRemove, ...invites }: MembersGroupProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { activeMembers, archivedMembers, isViewerOrganizer, settings } = view;
  return (
    <SettingsGroup title={t('settings.groups.membersAndInvites')}>
      <SettingsCollapsibleRow
        {...view.rowOf('members')}
        icon="fam-group"
        title={t('settings.members.title')}
        valueLabel={String(activeMembers.length)}
        testID="family-members"
      >
        {activeMembers.map((member) => (
          <MemberCard key={member.id} member={member} view={view} onRemove={onRemove} />
        ))}
      </SettingsCollapsibleRow>
      <ChoiceRow
        view={view}
        name="invite-role"
        icon="fam-role-helper"
        title={t('settings.defaultInviteRole.title')}
        value={settings.defaultInviteRole}
        options={[
          {
            value: 'MEMBER',
            label: t('settings.inviteRoles.memberLabel'),
            hint: t('settings.inviteRoles.memberHint'),
          },
          {
            value: 'HELPER',
            label: t('settings.inviteRoles.helperLabel'),
            hint: t('settings.inviteRoles.helperHint'),
          },
        ]}
        onChoose={(defaultInviteRole) =>
          changeSettings(
            { defaultInviteRole },
            defaultInviteRole === 'HELPER'
              ? 'settings.toasts.defaultInviteHelper'
              : 'settings.toasts.defaultInviteMember',
          )
        }
      />
      <InvitesBlock view={view} {...invites} />
      <SettingsCollapsibleRow
        {...view.rowOf('archive')}
        isLast
        icon="restore"
        title={t('settings.archive.title')}
        valueLabel={String(archivedMembers.length)}
        testID="family-archive"
      >
        {archivedMembers.length === 0 && (
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('settings.archive.emptyHint')}
          </Text>
        )}
        {archivedMembers.map((member) => (
          <ArchivedMemberCard key={member.id} member={member} canRestore={isViewerOrganizer} />
        ))}
      </SettingsCollapsibleRow>
    </SettingsGroup>
  );
}
