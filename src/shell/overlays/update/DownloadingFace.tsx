import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { ReleaseChangelogCard } from '@/components/updates/ReleaseChangelogCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { ApkDownloadState } from '@/updates/types';
import { DownloadBar } from './DownloadBar';
import { megabytes, percentOf } from './updateFigures';
import type { UpdateMotion } from './useUpdateMotion';

interface DownloadingFaceProps {
  download: ApkDownloadState;
  motion: UpdateMotion;
}

export function DownloadingFace({ download, motion }: DownloadingFaceProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const percent = percentOf(download.progress);
  const dimmed = { color: colors.onSurfaceVariant };
  return (
    <>
      <View style={{ gap: spacing.sm }}>
        <View style={[styles.figures, { gap: spacing.sm }]}>
          <Text style={[typography.displayMd, { color: colors.primary }]}>{percent}%</Text>
          <Text style={[typography.bodyMd, typography.tabular, dimmed]}>
            {t('updateOverlay.mbFull', {
              downloaded: megabytes(download.downloadedBytes, locale),
              total: megabytes(download.totalBytes, locale),
            })}
          </Text>
        </View>
        <View
          role="progressbar"
          aria-label={t('updateOverlay.titleDownloading')}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={percent}
        >
          <DownloadBar progress={motion.barProgress} height={10} />
        </View>
      </View>
      <ReleaseChangelogCard
        compact
        maxVisibleItems={2}
        title={download.releaseTitle}
        items={download.changelog}
        fallbackNotes={download.notes}
      />
      <Text style={[typography.bodySm, styles.hint, dimmed]}>{t('updateOverlay.backgroundHint')}</Text>
      <View style={{ gap: spacing.xs }}>
        <Button
          fullWidth
          variant="secondary"
          label={t('updateOverlay.minimizeBackground')}
          onPress={() => useKalvioStore.getState().backgroundApkDownload()}
        />
        <Button
          fullWidth
          variant="ghost"
          label={t('updateOverlay.cancelDownload')}
          onPress={() => useKalvioStore.getState().cancelApkDownload()}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  figures: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
  },
  hint: { textAlign: 'center' },
});
