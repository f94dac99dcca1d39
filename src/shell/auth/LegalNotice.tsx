import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { buildLegalDocumentUrl } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { linking } from '@/platform/linking';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';

const DOCUMENTS = ['privacy', 'terms', 'consent', 'disclaimer'] as const;

/** What people accept by going on, the documents behind it, and the way to ask for help. */
export function LegalNotice() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('auth');

  const openDocument = (name: (typeof DOCUMENTS)[number]) => {
    inBackground(() => linking.open(buildLegalDocumentUrl(`/${name}`, locale)));
  };

  return (
    <View style={{ gap: spacing.xs }}>
      <Text style={[typography.labelMd, styles.notice, { color: colors.onSurfaceVariant }]}>
        {t('welcome.legalDisclaimer')}
      </Text>
      <View style={[styles.links, { columnGap: spacing.lg }]}>
        {DOCUMENTS.map((name) => (
          <FooterLink key={name} label={t(`welcome.links.${name}`)} onPress={() => openDocument(name)} />
        ))}
        <FooterLink
          label={t('welcome.links.support')}
          onPress={() => useKalvioStore.getState().setFeedbackModalOpen(true)}
          testID="welcome-help-feedback-btn"
        />
      </View>
    </View>
  );
}

interface FooterLinkProps {
  label: string;
  onPress: () => void;
  testID?: string;
}

function FooterLink({ label, onPress, testID }: FooterLinkProps) {
  const { colors, componentSizes, radius, typography } = useTheme().theme;
  return (
    <PressArea
      onPress={onPress}
      testID={testID}
      style={[styles.link, { minHeight: componentSizes.buttonSm, borderRadius: radius.xs }]}
    >
      <Text style={[typography.labelMd, styles.linkText, { color: colors.primary }]}>{label}</Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  notice: { textAlign: 'center' },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  link: { justifyContent: 'center' },
  linkText: { textDecorationLine: 'underline' },
});
