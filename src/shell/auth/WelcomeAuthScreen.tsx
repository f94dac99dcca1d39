import { useFocusEffect } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { KeyboardAwareFormScroll } from '@/components/forms/KeyboardAwareFormScroll';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import { LegalNotice } from './LegalNotice';
import { LocalDataWarning } from './LocalDataWarning';
import { LocalEntry } from './LocalEntry';
import { navigatePostAuth } from './navigatePostAuth';
import { SignInForms } from './signIn/SignInForms';
import { useExpiredSession } from './useExpiredSession';
import { WelcomeHeader } from './WelcomeHeader';

const FEATURES = [
  { icon: 'sys-sync', text: 'welcome.features.sync' },
  { icon: 'sys-offline', text: 'welcome.features.offline' },
] as const;

/** Where people sign in, and where those begin who have no family on this device. */
export function WelcomeAuthScreen() {
  const isSignedIn = useKalvioStore(
    ({ initialized, authMode }) => initialized && authMode === 'authenticated',
  );
  const isSessionExpired = useExpiredSession();
  return isSignedIn && !isSessionExpired ? <LeadOn /> : <WelcomePage isSessionExpired={isSessionExpired} />;
}

function LeadOn() {
  useFocusEffect(navigatePostAuth);
  return null;
}

function WelcomePage({ isSessionExpired }: { isSessionExpired: boolean }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const insets = useSafeAreaInsets();

  return (
    <KeyboardAwareFormScroll
      contentContainerStyle={[styles.page, { padding: spacing.xl, paddingTop: insets.top + spacing.lg }]}
      extraBottomPadding={insets.bottom + spacing.lg}
    >
      <View style={[styles.column, { gap: spacing.xl }]}>
        <WelcomeHeader />
        <View style={{ gap: spacing.lg }}>
          <Text role="heading" aria-level={1} style={[typography.displayMd, { color: colors.onSurface }]}>
            {t('welcome.headline')}
          </Text>
          <Text style={[typography.bodyLg, { color: colors.onSurfaceVariant }]}>
            {t('welcome.subheadline')}
          </Text>
          <View style={{ gap: spacing.md }}>
            {FEATURES.map(({ icon, text }) => (
              <View key={text} style={[styles.feature, { gap: spacing.md }]}>
                <DecorativeIcon name={icon} size={28} color={colors.primary} />
                <Text style={[typography.bodyMd, styles.featureText, { color: colors.onSurface }]}>
                  {t(text)}
                </Text>
              </View>
            ))}
          </View>
          <LocalDataWarning />
          <SignInForms />
        </View>
        <View style={{ gap: spacing.xl }}>
          <LocalEntry isSessionExpired={isSessionExpired} />
          <LegalNotice />
        </View>
      </View>
    </KeyboardAwareFormScroll>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center' },
  column: { flexGrow: 1, width: '100%', maxWidth: 420, justifyContent: 'space-between' },
  feature: { flexDirection: 'row', alignItems: 'center' },
  featureText: { flex: 1 },
});
