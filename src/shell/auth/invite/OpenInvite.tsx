import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { TextInputField } from '@/components/controls/TextInputField';
import { Banner } from '@/components/layout/Banner';
import { Card } from '@/components/layout/Card';
import { ConfirmDialog } from '@/components/layout/ConfirmDialog';
import { restOfRow } from '@/components/layout/restOfRow';
import { buildSettings } from '@/core/appConfig';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { FamilyInvite } from './useFamilyInvite';

const CODE_EXAMPLE = 'FAM-XXXX-XXXX';

const ROLES: Readonly<Record<string, TextKey<'auth'>>> = {
  HELPER: 'invite.roles.helper',
  ORGANIZER: 'invite.roles.organizer',
};

/** Who invites into which family and as what, and the field for the code. */
export function OpenInvite({ invite }: { invite: FamilyInvite }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  const { token, preview, error } = invite;
  const groupName = preview?.groupName || t('invite.defaultGroupTitle');
  const left = t('invite.staysBehindList', { spaceName, list: invite.staysBehind.join('\n') });
  return (
    <View style={{ gap: spacing.lg }}>
      <FamilyCard invite={invite} groupName={groupName} />
      {preview?.alreadyMember && (
        <Banner
          title={t('invite.alreadyMember.title')}
          message={t('invite.alreadyMember.message', { groupName })}
        />
      )}
      <RoleCard invite={invite} />
      <View style={{ gap: spacing.xs }}>
        <TextInputField
          label={t('invite.codeInputLabel')}
          placeholder={CODE_EXAMPLE}
          value={invite.text}
          onChangeText={invite.setText}
          onSubmitEditing={invite.handleAccept}
          error={error?.(t)}
          autoCapitalize="characters"
          autoCorrect={false}
          testID="invite-code-input"
        />
        {token !== '' && (
          <Text numberOfLines={1} style={[typography.monoMd, { color: colors.onSurfaceVariant }]}>
            {`${buildSettings.inviteOrigin}/join/${token}`}
          </Text>
        )}
      </View>
      <View style={{ gap: spacing.sm }}>
        {preview?.alreadyMember ? (
          <Button fullWidth size="lg" label={t('invite.openFamilyBtn')} onPress={invite.openOwnFamily} />
        ) : (
          <Button
            fullWidth
            size="lg"
            label={t(invite.isSignedIn ? 'invite.acceptBtn' : 'invite.signInAndAcceptBtn')}
            loading={invite.isAccepting}
            disabled={!token}
            onPress={invite.handleAccept}
            testID="invite-accept-btn"
          />
        )}
        <Button fullWidth variant="ghost" label={t('invite.declineBtn')} onPress={invite.close} />
      </View>
      <ConfirmDialog
        visible={invite.staysBehind.length > 0}
        title={t('invite.staysBehindTitle')}
        message={`${t('invite.staysBehindMessage')} ${left}`}
        confirmLabel={t('invite.unsentConfirm')}
        onConfirm={invite.joinWithoutThem}
        onCancel={invite.stayWithThem}
      />
      <ConfirmDialog
        danger
        visible={invite.asksToLose}
        title={t('security.unsentTitle', { ns: 'profile' })}
        message={t('invite.unsentMessage')}
        confirmLabel={t('invite.unsentConfirm')}
        onConfirm={invite.joinAnyway}
        onCancel={invite.keepChanges}
      />
    </View>
  );
}

function FamilyCard({ invite, groupName }: { invite: FamilyInvite; groupName: string }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const inviter = invite.preview?.organizerName;
  return (
    <Card tone="glass" style={[styles.line, styles.wrapping, { gap: spacing.md }]}>
      <DecorativeIcon name="fam-group" size={44} color={colors.primary} />
      <View style={[styles.texts, { gap: spacing.xs }]}>
        <Text style={[typography.labelMd, { color: colors.primary }]}>{t('invite.eyebrow')}</Text>
        <View style={[styles.line, { gap: spacing.sm }]}>
          <Text
            role="heading"
            aria-level={1}
            numberOfLines={2}
            style={[typography.titleLg, styles.groupName, { color: colors.onSurface }]}
          >
            {groupName}
          </Text>
          {invite.isLoading && (
            <ActivityIndicator aria-label={groupName} size="small" color={colors.primary} />
          )}
        </View>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {inviter ? t('invite.invitedBy', { name: inviter }) : t('invite.invitedByFallback')}
        </Text>
      </View>
    </Card>
  );
}

function RoleCard({ invite: { preview, token } }: { invite: FamilyInvite }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const role = ROLES[preview?.role?.trim().toUpperCase() ?? ''] ?? 'invite.roles.adultMember';
  return (
    <Card tone="low" style={{ gap: spacing.sm }}>
      <View style={[styles.roleLine, { gap: spacing.sm }]}>
        <Text style={[typography.bodyMd, styles.role, { color: colors.onSurface }]}>
          <Text style={styles.bold}>{t('invite.yourRole')}</Text> {t(role)}
        </Text>
        {token !== '' && (
          <Text
            numberOfLines={1}
            style={[
              typography.monoMd,
              styles.chip,
              {
                color: colors.onPrimaryContainer,
                backgroundColor: colors.primaryContainer,
                borderRadius: radius.sm,
              },
            ]}
          >
            {token}
          </Text>
        )}
      </View>
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {t('invite.roleDescription')}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: restOfRow(150),
  groupName: { flexShrink: 1 },
  // A long code goes below the role.
  roleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  role: { flexShrink: 1 },
  bold: { fontWeight: '700' },
  chip: { maxWidth: '100%', paddingHorizontal: 8, paddingVertical: 4, overflow: 'hidden' },
});
