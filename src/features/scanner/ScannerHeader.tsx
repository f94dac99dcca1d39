import { router } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { ScreenTitle } from '@/components/layout/ScreenTitle';
import { useLargeText } from '@/components/layout/useLargeText';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, IconButton, SegmentedTabs, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import type { ScannerMode } from './scannerState';

/** Also of what lies below the header. */
export const WIDEST_COLUMN = 640;
const SMALLEST_TITLE = 0.8;

interface ScannerHeaderProps {
  title: string;
  subtitle: string;
  mode: ScannerMode;
  onSelectMode: (mode: ScannerMode) => void;
  /** Absent while there is no camera to light for. */
  torch: { isOn: boolean; onPress: () => void } | null;
}

export function ScannerHeader({ title, subtitle, mode, onSelectMode, torch }: ScannerHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { top } = useSafeAreaInsets();
  const largeText = useLargeText();
  const titleStyle = [typography.titleLg, styles.centred, { color: colors.onSurface }];
  return (
    <GlassBar
      edge="top"
      style={{
        gap: spacing.md,
        paddingTop: top + spacing.sm,
        paddingBottom: spacing.md,
        paddingHorizontal: spacing.lg,
      }}
    >
      <View style={[styles.row, styles.line, { gap: spacing.sm }]}>
        <View style={styles.side}>
          <IconButton
            variant="tonal"
            icon="sys-close"
            accessibilityLabel={t('scanner.a11y.close')}
            onPress={() => safeGoBack(router, '/(tabs)/cabinet')}
          />
        </View>
        <View style={styles.titles}>
          <ScreenTitle title={title} wraps={largeText} minimumScale={SMALLEST_TITLE} style={titleStyle} />
          <Text style={[typography.labelMd, styles.centred, { color: colors.onSurfaceVariant }]}>
            {subtitle}
          </Text>
        </View>
        <View style={[styles.side, styles.end]}>
          {torch && (
            <Chip
              icon={torch.isOn ? 'flashlight_on' : 'flashlight_off'}
              selected={torch.isOn}
              accessibilityLabel={t(torch.isOn ? 'scanner.a11y.torchOff' : 'scanner.a11y.torchOn')}
              onPress={torch.onPress}
            />
          )}
        </View>
      </View>
      <View style={styles.row}>
        <SegmentedTabs<ScannerMode>
          activeKey={mode}
          onSelect={onSelectMode}
          items={[
            { key: 'barcode', label: t('scanner.tabs.barcode'), icon: 'qr_code_scanner' },
            { key: 'ocr', label: t('scanner.tabs.ocr'), icon: 'sys-camera' },
            { key: 'manual', label: t('scanner.tabs.manual'), icon: 'sys-search' },
          ]}
        />
      </View>
    </GlassBar>
  );
}

const styles = StyleSheet.create({
  row: { width: '100%', maxWidth: WIDEST_COLUMN, alignSelf: 'center' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // Equal on both sides, so that the title stands in the middle.
  side: { width: 52 },
  end: { alignItems: 'flex-end' },
  titles: restOfRow(110),
  centred: { textAlign: 'center' },
});
