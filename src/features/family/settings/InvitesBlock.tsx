/*
 * Lists the family's open invitations and offers to create one or to enter a code. The invitations
 * come from the cloud overview in the view. Creating and revoking are handed to the caller,
 * whereas sharing is done here through the group services. Organizers alone get the buttons to
 * create and revoke, while sharing and entering a code are open to other viewers as well.
 */
import { StyleSheet, Text, View } from 'react-native';
import { rowDivider, rowLine, SettingsRowTexts } from '@/components/settings/rowParts';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { FamilyOverview } from '@/data/server/types';
import { Badge, Button, Card, SettingsIconTile, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { inBackground } from '@/store/inBackground';
import { groupServices } from '../group/groupServices';
import type { FamilySettingsView } from './useFamilySettings';

/**
 * The list can be absent from an overview, so that case is taken off before the type of one entry
 * is picked.
 */
type ActiveInvite = NonNullable<FamilyOverview['activeInvites']>[number];

interface InvitesBlockProps {
  view: FamilySettingsView;
  /**
   * Puts the create button into its loading state while the caller makes an invitation.
   */
  isInviting: boolean;
  onInvite: () => void;
  /**
   * The token identifies the invitation here, and it is also the key of its card, so it must be
   * unique in the list.
   */
  onRevoke: (token: string) => void;
}

/** The open invitations, and the ways to a new one. */
export function InvitesBlock({ view, isInviting, onInvite, onRevoke }: InvitesBlockProps) {
  const { theme } = useTheme();
  const { t } = useAppTranslation('family');
  // No overview and an overview without invitations look the same: no cards, and a subtitle that
  // tells how long a code is valid instead of how many are active. The buttons stay.
  const invites = view.cloudOverview?.activeInvites ?? [];
  return (
    <View style={rowDivider(theme, false)}>
      <View style={rowLine}>
        <SettingsIconTile icon="fam-invite" tone="primary" />
        <SettingsRowTexts
          title={t('settings.invites.title')}
          subtitle={
            invites.length > 0
              ? t('settings.invites.activeCodesCount', { count: invites.length })
              : t('settings.invites.validSevenDays')
          }
        />
      </View>
      <View style={[styles.content, { gap: theme.spacing.sm }]}>
        {invites.map((invite) => (
          <InviteCard key={invite.token} invite={invite} view={view} onRevoke={onRevoke} />
        ))}
        <View style={[styles.buttons, { gap: theme.spacing.sm }]}>
          {view.isViewerOrganizer && (
            <Button
              size="sm"
              icon="fam-invite"
              label={t('settings.invites.createBtn')}
              loading={isInviting}
              onPress={onInvite}
              testID="family-create-invite"
            />
          )}
          <Button
            size="sm"
            variant="outline"
            icon="sys-passkey"
            label={t('invites.enterCodeBtn')}
            onPress={() => openScreen('/invite')}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * Takes two props over from the block, so their types cannot drift apart.
 */
interface InviteCardProps extends Pick<InvitesBlockProps, 'view' | 'onRevoke'> {
  invite: ActiveInvite;
}

/**
 * Shows the code as selectable text, so it can be copied by hand, with its last day and the role
 * it gives.
 */
function InviteCard({ invite, view, onRevoke }: InviteCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  // The last day is the UTC date of the expiry: one at 23:30 UTC on 17 March reads 17 March, even
  // where the local clock already shows the 18th. The time must be valid, because toISOString
  // throws on an invalid date.
  const { token, inviteUrl: url, role, expiresAtEpochMs } = invite;
  // The server counts the days of an invitation in UTC.
  const lastDay = new Date(expiresAtEpochMs).toISOString().slice(0, 10);
  // The message carries both the link and the code, so the receiver can open the one or type the
  // other.
  const share = () => {
    const message = t('invites.shareMessageNamed', { spaceName: view.spaceName, url, token });
    // Sharing returns at once to the press handler, and the card neither waits for it nor shows
    // its outcome.
    inBackground(() => groupServices.shareText(message));
  };
  // Any role other than helper is labelled as a member here, so a new kind of invitation needs its
  // own label.
  return (
    <Card style={{ gap: spacing.sm, padding: spacing.md }}>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <View style={styles.texts}>
          <Text selectable style={[typography.monoMd, { color: colors.primary }]}>
            {token}
          </Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('settings.invites.untilDate', { date: formatShortDateLocalized(lastDay, locale) })}
            {' · '}
            {t(role === 'HELPER' ? 'settings.inviteRoles.helperLabel' : 'settings.inviteRoles.memberLabel')}
          </Text>
        </View>
        <Badge tone="success" label={t('invites.activeBadge')} />
      </View>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button size="sm" variant="tonal" icon="sys-share" label={t('common.share')} onPress={share} />
        {view.isViewerOrganizer && (
          <Button
            size="sm"
            variant="danger"
            icon="sys-close"
            label={t('invites.revokeBtn')}
            onPress={() => onRevoke(token)}
          />
        )}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 12, paddingBottom: 12 },
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap' },
});
