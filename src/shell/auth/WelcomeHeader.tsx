import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { restOfRow } from '@/components/layout/restOfRow';
import { getLocaleMeta } from '@/core/languages';
import { useAppTranslation } from '@/core/useAppTranslation';
import { KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { languageAfter } from './languageAfter';

const LOGO_SIZE = 42;

/** The brand, and the button that goes through the languages. */
export function WelcomeHeader() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const language = useKalvioStore(({ snapshot }) => snapshot.language);
  const { shortLabel, nativeName } = getLocaleMeta(language);

  const switchLanguage = () => {
    inBackground(() => useKalvioStore.getState().setLanguage(languageAfter(language)));
  };

  return (
    <View style={[styles.row, { gap: spacing.md }]}>
      <KalvioIcon name="app-icon" size={LOGO_SIZE} accessibilityLabel="Kalvio" />
      <Text
        aria-hidden
        numberOfLines={1}
        style={[typography.titleLg, styles.name, { color: colors.onSurface }]}
      >
        Kalvio
      </Text>
      <Button
        variant="tonal"
        size="sm"
        icon="sys-language"
        label={`${shortLabel} · ${nativeName}`}
        accessibilityLabel={t('welcome.switchLanguage')}
        onPress={switchLanguage}
        testID="auth-language-btn"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  name: restOfRow(80),
});
