import { router, useLocalSearchParams } from 'expo-router';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { Banner } from '@/components/layout/Banner';
import { Card } from '@/components/layout/Card';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { routeText } from './routeText';

/**
 * Where a link of a sign-in provider ends that nothing waits for. A sign-in that is under way gets its return link by
 * itself, so there is nothing to complete here.
 */
export function OAuthCallbackScreen() {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const insets = useSafeAreaInsets();
  const params = useLocalSearchParams();
  const error = routeText(params.error);
  const message = error
    ? routeText(params.error_description) || t('oauthCallback.errors.cancelledByProvider', { error })
    : t('oauthCallback.errors.sessionExpired');
  return (
    <ScrollView
      contentContainerStyle={[
        styles.page,
        {
          padding: spacing.xl,
          paddingTop: insets.top + spacing.xl,
          paddingBottom: insets.bottom + spacing.xl,
        },
      ]}
    >
      <Card tone="glass" style={[styles.card, { gap: spacing.lg }]}>
        <DecorativeIcon name="status-overdue" size={48} color={colors.warning} />
        <Banner tone="error" title={t('oauthCallback.errorTitle')} message={message} />
        <Button
          fullWidth
          label={t('oauthCallback.backToSignIn')}
          onPress={() => router.replace('/(auth)/welcome')}
        />
      </Card>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  card: { width: '100%', maxWidth: 440, alignItems: 'center' },
});
