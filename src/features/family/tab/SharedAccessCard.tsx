import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, SettingsIconTile, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { FamilyGroup } from './useFamilyGroup';

interface SharedAccessCardProps {
  group: FamilyGroup;
  onTransfer: () => void;
}

/** How others come into the family, and who leads it. */
export function SharedAccessCard({ group, onTransfer }: SharedAccessCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const isSignedIn = useKalvioStore((state) => accessTokenOf(state) !== null);
  return (
    <Card testID="family-shared-access" style={{ gap: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <SettingsIconTile icon="fam-invite" tone="primary" />
        <View style={styles.texts}>
          <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm, rowGap: spacing.xxs }]}>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>{t('invites.cardTitle')}</Text>
            <Badge tone="secondary" label={t('invites.sevenDaysBadge')} />
          </View>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('invites.cardSubtitle')}
          </Text>
        </View>
      </View>
      {group.cloudOverview?.activeInvites?.map(({ token }) => (
        <View key={token} style={[styles.line, styles.code, { gap: spacing.sm }]}>
          <Text selectable style={[typography.monoMd, { color: colors.primary }]}>
            {token}
          </Text>
          <Badge tone="success" label={t('invites.activeBadge')} />
        </View>
      ))}
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <Button
          icon="fam-invite"
          label={t('invites.inviteBtn')}
          loading={group.isCreatingInvite}
          onPress={group.handleCreateInvite}
          testID="family-invite-btn"
        />
        <Button
          variant="outline"
          icon="sys-passkey"
          label={t('invites.enterCodeBtn')}
          onPress={() => openScreen('/invite')}
        />
        <Button
          variant="tonal"
          icon="nav-settings"
          label={t('settings.title')}
          onPress={() => openScreen('/family/settings')}
        />
        {isSignedIn && (
          <Button
            variant="ghost"
            icon="fam-access"
            label={t('transfer.buttonShort')}
            onPress={onTransfer}
            testID="family-transfer-btn"
          />
        )}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  code: { justifyContent: 'space-between' },
});
