import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Banner, Button, SettingsCollapsibleRow, useTheme } from '@/design';
import type { FamilyMember } from '@/domain/records/member';
import { startSaving } from '@/shell/saving/startSaving';
import type { Invite } from '../group/familyInvite';
import { groupServices } from '../group/groupServices';
import { inviteDevice } from './inviteDevice';

interface DeviceRowProps {
  member: FamilyMember;
  expanded: boolean;
  onExpand: (expanded: boolean) => void;
}

/** Invites the member's own device. Every press makes a new invitation; the last one is shown. */
export function DeviceRow({ member, expanded, onExpand }: DeviceRowProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const [invite, setInvite] = useState<Invite | null>(null);
  const { running, run } = useSingleFlight<'invite'>();

  const handleShareInvite = () =>
    startSaving(() =>
      run('invite', async () => {
        const made = await inviteDevice(member, groupServices);
        if (!made) return;
        setInvite(made);
        onExpand(true);
      }),
    );
  return (
    <SettingsCollapsibleRow
      isLast
      icon="fam-invite"
      title={t('memberDetail.connectDevice.title')}
      subtitle={t('memberDetail.connectDevice.subtitle')}
      valueLabel={invite?.token ?? t('memberDetail.connectDevice.linkValue')}
      expanded={expanded}
      onToggle={() => onExpand(!expanded)}
      testID="member-device"
    >
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('memberDetail.connectDevice.description')}
      </Text>
      <Banner tone="warning" message={t('memberDetail.silentUntilJoined')} />
      {invite && (
        <View
          style={[
            styles.invite,
            {
              gap: spacing.sm,
              padding: spacing.md,
              borderRadius: radius.sm,
              backgroundColor: colors.surfaceLow,
              borderColor: colors.outlineVariant,
            },
          ]}
        >
          <Text selectable numberOfLines={1} style={[typography.monoMd, { color: colors.primary }]}>
            {invite.inviteUrl.replace(/^https?:\/\//, '')}
          </Text>
          <Badge label={t('memberDetail.connectDevice.codeBadge', { code: invite.token })} />
        </View>
      )}
      <Button
        fullWidth
        size="sm"
        icon="sys-share"
        label={t('memberDetail.connectDevice.shareBtn')}
        loading={running !== null}
        onPress={handleShareInvite}
        testID="member-share-invite"
      />
    </SettingsCollapsibleRow>
  );
}

const styles = StyleSheet.create({ invite: { borderWidth: 1 } });
