import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Badge } from '@/components/controls/Badge';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { ApkDownloadState } from '@/updates/types';
import { DownloadBar } from './DownloadBar';
import { megabytes, percentOf } from './updateFigures';
import type { UpdateMotion } from './useUpdateMotion';

const LEAST_SPACE_ABOVE = 14;
const SPACE_BELOW_STATUS_BAR = 8;

interface UpdatePillProps {
  download: ApkDownloadState;
  motion: UpdateMotion;
  onPress: () => void;
}

/** The way back to a download that goes on in the background, or to a package that waits. */
export function UpdatePill({ download, motion, onPress }: UpdatePillProps) {
  const { colors, radius, spacing, typography, zIndex } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const { top } = useSafeAreaInsets();
  const { focused, focusHandlers } = useFocusRing();
  const pulsing = useAnimatedStyle(() => ({ transform: [{ scale: motion.pulseScale.get() }] }));

  const isReady = download.status === 'ready';
  const version = download.versionName;
  const percent = percentOf(download.progress);
  return (
    <View
      style={[
        styles.layer,
        { top: Math.max(top + SPACE_BELOW_STATUS_BAR, LEAST_SPACE_ABOVE), zIndex: zIndex.toast },
      ]}
    >
      <Pressable
        {...focusHandlers}
        role="button"
        aria-label={
          isReady
            ? t('updateOverlay.installA11y', { version })
            : t('updateOverlay.downloadingA11y', { percent })
        }
        testID="update-pill"
        onPress={() => onPress()}
        style={({ pressed }) => [
          styles.pill,
          { borderRadius: radius.full, backgroundColor: colors.surface },
          pressed && styles.pressed,
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      >
        <GlassSurface
          depth="panel"
          borderRadius={radius.full}
          style={[styles.panel, { borderColor: isReady ? colors.success : colors.primary }]}
        >
          <View style={[styles.row, { gap: spacing.sm }]}>
            <Animated.View style={pulsing}>
              <DecorativeIcon name={isReady ? 'status-taken' : 'sys-ota'} size={24} appearance="3d" />
            </Animated.View>
            <Text
              numberOfLines={1}
              style={[typography.labelLg, typography.tabular, styles.text, { color: colors.onSurface }]}
            >
              {isReady
                ? t('updateOverlay.pillReady', { version })
                : t('updateOverlay.pillDownloading', { version, percent })}
            </Text>
            {isReady ? (
              <Badge tone="success" label={t('updateOverlay.install')} />
            ) : (
              <Text style={[typography.labelMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
                {t('updateOverlay.mbCompact', {
                  downloaded: megabytes(download.downloadedBytes, locale),
                  total: megabytes(download.totalBytes, locale),
                })}
              </Text>
            )}
          </View>
          {!isReady && <DownloadBar progress={motion.barProgress} height={3} />}
        </GlassSurface>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  // The screen below stays within reach beside the pill.
  layer: { position: 'absolute', left: 14, right: 14, alignItems: 'center', pointerEvents: 'box-none' },
  pill: { width: '100%', maxWidth: 420 },
  pressed: { opacity: 0.92 },
  panel: { gap: 6, minHeight: 48, justifyContent: 'center', paddingHorizontal: 18, paddingVertical: 9 },
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { flex: 1, minWidth: 0 },
});
