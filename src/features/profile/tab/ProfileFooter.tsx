import { StyleSheet, Text, View } from 'react-native';
import { appConfig } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';

/** What the app is, and the way out of the account for whoever has one. */
export function ProfileFooter({ onSignOut }: { onSignOut?: () => void }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const dimmed = [typography.labelSm, styles.text, { color: colors.onSurfaceVariant }];
  return (
    <View style={[styles.footer, { gap: spacing.sm }]}>
      {onSignOut && (
        <Button
          variant="ghost"
          icon="logout"
          label={t('main.signOutButton')}
          onPress={() => onSignOut()}
          testID="profile-sign-out"
        />
      )}
      <Text style={dimmed}>{`Kalvio · v${appConfig.appVersion} · Open Beta`}</Text>
      <Text style={dimmed}>{t('main.medicalDisclaimer')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { alignItems: 'center' },
  text: { textAlign: 'center', maxWidth: 480 },
});
