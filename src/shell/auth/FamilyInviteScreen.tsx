import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { IconButton } from '@/components/controls/IconButton';
import { KeyboardAwareFormScroll } from '@/components/forms/KeyboardAwareFormScroll';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { OpenInvite } from './invite/OpenInvite';
import { RefusedInvite } from './invite/RefusedInvite';
import { useFamilyInvite } from './invite/useFamilyInvite';

const LOGO_SIZE = 38;

/** Leads into a family, by a link or by a code that is typed here. */
export function FamilyInviteScreen() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const insets = useSafeAreaInsets();
  const invite = useFamilyInvite();
  return (
    <KeyboardAwareFormScroll
      contentContainerStyle={[styles.page, { padding: spacing.xl, paddingTop: insets.top + spacing.lg }]}
      extraBottomPadding={insets.bottom + spacing.lg}
    >
      <View style={[styles.column, { gap: spacing.xl }]}>
        <View style={[styles.row, { gap: spacing.md }]}>
          <DecorativeIcon name="app-icon" size={LOGO_SIZE} />
          <Text style={[typography.titleLg, styles.name, { color: colors.onSurface }]}>Kalvio</Text>
          <IconButton icon="sys-close" accessibilityLabel={t('invite.close')} onPress={invite.close} />
        </View>
        {invite.refusal ? (
          <RefusedInvite invite={invite} refusal={invite.refusal} />
        ) : (
          <OpenInvite invite={invite} />
        )}
        <Text style={[typography.labelMd, styles.disclaimer, { color: colors.onSurfaceVariant }]}>
          {t('invite.disclaimer')}
        </Text>
      </View>
    </KeyboardAwareFormScroll>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center' },
  column: { width: '100%', maxWidth: 440 },
  row: { flexDirection: 'row', alignItems: 'center' },
  name: { flex: 1 },
  disclaimer: { textAlign: 'center' },
});
