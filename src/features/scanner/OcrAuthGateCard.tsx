import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, useTheme } from '@/design';

interface OcrAuthGateCardProps {
  offlineCatalogCount: number;
  onOpenSignIn: () => void;
  onSwitchToOfflineSearch: () => void;
}

/** Photos are read on the server: offers to sign in, or to search by name instead. */
export function OcrAuthGateCard({
  offlineCatalogCount,
  onOpenSignIn,
  onSwitchToOfflineSearch,
}: OcrAuthGateCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <Card tone="hero3d" style={{ gap: spacing.md }}>
      <Badge tone="primary" icon="auto_awesome" label={t('scanner.ocr.authGateBadge')} />
      <View style={[styles.line, { gap: spacing.md }]}>
        <DecorativeIcon name="sys-camera" size={44} appearance="3d" />
        <Text
          role="heading"
          aria-level={2}
          style={[typography.titleMd, styles.title, { color: colors.onSurface }]}
        >
          {t('scanner.ocr.authGateTitle')}
        </Text>
      </View>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('scanner.ocr.authGateBody')}
      </Text>
      <Button size="lg" fullWidth label={t('scanner.ocr.authGateSignInBtn')} onPress={onOpenSignIn} />
      <Button
        variant="tonal"
        fullWidth
        icon="sys-search"
        label={t('scanner.ocr.authGateOfflineBtn', { count: offlineCatalogCount })}
        onPress={onSwitchToOfflineSearch}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, minWidth: 0 },
});
