import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { BadgeTone } from '@/components/controls/Badge';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, useTheme } from '@/design';
import { isDependentMember } from '@/domain/members/access';
import { accountOf } from '@/domain/members/accountBinding';
import type { MemberRole } from '@/domain/records/enumerations';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { startSaving } from '@/shell/saving/startSaving';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { findCloudMember, shownEmail } from '../group/cloudMember';
import { ownName } from '../ownName';
import { roleIcon } from '../roleIcon';
import type { Removal } from './groupActions';
import type { FamilySettingsView } from './useFamilySettings';

const roleTones: Partial<Record<MemberRole, BadgeTone>> = { ORGANIZER: 'primary', HELPER: 'success' };

interface MemberCardProps {
  member: FamilyMember;
  view: FamilySettingsView;
  onRemove: (removal: Removal) => void;
}

/** An active member with what the organizer can make of him. */
export function MemberCard({ member, view, onRemove }: MemberCardProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { role } = member;
  const isSelf = member.id === view.viewer?.id;
  const cloudMember = findCloudMember(member, view.cloudOverview, view.activeMembers);
  const isSignedIn = useKalvioStore(accessTokenOf) !== null;
  // Until the server has said otherwise, who has an account is in the group.
  const presumedUserId = isSignedIn && !view.cloudOverview ? accountOf(member) : '';
  const cloudUserId = cloudMember?.userId || presumedUserId || null;
  const isManaged = view.isViewerOrganizer && !isSelf && role !== 'ORGANIZER';

  const line = () => {
    const email = cloudMember && shownEmail(cloudMember);
    if (email) return email;
    if (member.hasOwnDevice) return member.contact || t('common.ownDevice');
    return role === 'PET_NO_DEVICE'
      ? trimmed(member.petMeta?.species) || t('common.pet')
      : t('settings.members.managedDependent');
  };
  return (
    <Person
      member={member}
      name={isSelf ? ownName(member.name, locale) : member.name}
      line={line()}
      badge={
        <Badge tone={roleTones[role] ?? 'neutral'} icon={roleIcon(role)} label={getRoleLabel(role, locale)} />
      }
    >
      {isManaged && (
        <View style={[styles.buttons, { gap: spacing.sm }]}>
          {!isDependentMember(member) && (
            <Button
              size="sm"
              variant="tonal"
              label={t(
                role === 'HELPER' ? 'settings.members.setMemberBtn' : 'settings.members.makeHelperBtn',
              )}
              onPress={() => startSaving(() => handleToggleMemberRole(member))}
              testID={`family-role-${member.id}`}
            />
          )}
          <Button
            size="sm"
            variant="danger"
            label={t(cloudUserId ? 'settings.members.removeBtn' : 'settings.members.archiveBtn')}
            onPress={() => onRemove({ member, cloudUserId })}
            testID={`family-remove-${member.id}`}
          />
        </View>
      )}
    </Person>
  );
}

/** Between helper and plain member. The server's group hears of it with the next synchronisation. */
async function handleToggleMemberRole(member: FamilyMember): Promise<void> {
  const { updateMember, showToast } = useKalvioStore.getState();
  const isHelper = member.role === 'HELPER';
  if (!(await updateMember({ ...member, role: isHelper ? 'MEMBER_WITH_DEVICE' : 'HELPER' }))) return;
  const done = isHelper ? 'settings.toasts.roleSetMember' : 'settings.toasts.roleSetHelper';
  showToast(tCore(done, { ns: 'family', name: member.name }));
}

export function ArchivedMemberCard({ member, canRestore }: { member: FamilyMember; canRestore: boolean }) {
  const { t, locale } = useAppTranslation('family');
  const restore = () => startSaving(() => useKalvioStore.getState().restoreMember(member.id));
  return (
    <Person
      member={member}
      name={member.name}
      line={getRoleLabel(member.role, locale)}
      action={
        canRestore && (
          <Button
            size="sm"
            variant="tonal"
            label={t('settings.archive.restoreBtn')}
            accessibilityLabel={`${t('settings.archive.restoreBtn')}: ${member.name}`}
            onPress={restore}
            testID={`family-restore-${member.id}`}
          />
        )
      }
    />
  );
}

interface PersonProps {
  member: FamilyMember;
  name: string;
  line: string;
  badge?: ReactNode;
  /** Stands beside the texts. */
  action?: ReactNode;
  children?: ReactNode;
}

function Person({ member, name, line, badge, action, children }: PersonProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <Card style={{ gap: spacing.sm, padding: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <View aria-hidden>
          <MemberAvatar member={member} />
        </View>
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{name}</Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{line}</Text>
          {badge}
        </View>
        {action}
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap' },
});
