import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { buildSettings } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Banner, BottomSheet, Button, Card, SettingsIconTile, useTheme } from '@/design';
import { linking } from '@/platform/linking';
import { share } from '@/platform/share';
import { inBackground } from '@/store/inBackground';
import { PressableCard } from '../PressableCard';
import { type DonationLinks, type DonationMethod, listDonationMethods } from './donationMethods';

interface SupportProjectSheetProps extends DonationLinks {
  visible: boolean;
  onClose: () => void;
  isSupporter?: boolean;
  onToast?: (message: string) => void;
}

/** Asks for voluntary support. Nothing in the app depends on it. */
export function SupportProjectSheet({
  visible,
  onClose,
  isSupporter = false,
  onToast,
  ...links
}: SupportProjectSheetProps) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');

  const [hasFailed, setHasFailed] = useState(false);

  const open = async ({ url }: DonationMethod) => {
    setHasFailed(false);
    try {
      await linking.open(url);
    } catch {
      setHasFailed(true);
      onToast?.(t('supportSheet.openErrorToast'));
    }
  };
  const close = () => {
    setHasFailed(false);
    onClose();
  };
  const message = t('supportSheet.shareMessage', { url: buildSettings.webOrigin });
  return (
    <BottomSheet visible={visible} title={t('supportSheet.title')} onClose={close}>
      {/* The toast lies beneath the sheet. */}
      {hasFailed && <Banner tone="error" message={t('supportSheet.openErrorToast')} />}
      <Intro isSupporter={isSupporter} />
      {listDonationMethods(links, locale).map((method) => (
        <MethodCard key={method.id} method={method} onPress={() => void open(method)} />
      ))}
      <Button
        fullWidth
        variant="outline"
        icon="sys-share"
        label={t('supportSheet.shareButton')}
        onPress={() => inBackground(() => share.text(message))}
      />
      <Text style={[typography.labelSm, styles.centred, { color: colors.onSurfaceVariant }]}>
        {t('supportSheet.disclaimer')}
      </Text>
    </BottomSheet>
  );
}

function Intro({ isSupporter }: { isSupporter: boolean }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const goals = [t('supportSheet.goalServers'), t('supportSheet.goalOcr'), t('supportSheet.goalIos')];
  return (
    <Card tone="primarySoft" style={{ gap: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <SettingsIconTile icon="sys-heart-pulse" tone="primary" />
        <View style={styles.texts}>
          <Badge tone="primary" icon="status-taken" label={t('supportSheet.badge')} />
        </View>
      </View>
      <Text style={[typography.bodyMd, { color: colors.onSurface }]}>
        {t(isSupporter ? 'supportSheet.supporterThankYou' : 'supportSheet.lead')}
      </Text>
      <View style={[styles.line, styles.wrapping, { columnGap: spacing.lg, rowGap: spacing.xs }]}>
        {goals.map((goal) => (
          <View key={goal} style={[styles.line, { gap: 6 }]}>
            <View style={[styles.dot, { backgroundColor: colors.primary }]} />
            <Text style={[typography.labelMd, { color: colors.onSurface }]}>{goal}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

function MethodCard({ method, onPress }: { method: DonationMethod; onPress: () => void }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const { accentTone, icon } = method;
  return (
    <PressableCard
      onPress={onPress}
      borderColor={method.id === 'cloudtips' ? colors.primary : colors.outlineVariant}
      testID={`donate-${method.id}`}
    >
      <SettingsIconTile icon={icon} tone={accentTone} />
      <View style={[styles.texts, { gap: spacing.xs }]}>
        <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm, rowGap: spacing.xxs }]}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{t(method.title)}</Text>
          <Badge tone={accentTone} label={t(method.badge)} />
        </View>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{t(method.description)}</Text>
      </View>
      <DecorativeIcon name="sys-chevron-right" size={18} color={colors.onSurfaceVariant} appearance="glyph" />
    </PressableCard>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  centred: { textAlign: 'center' },
});
