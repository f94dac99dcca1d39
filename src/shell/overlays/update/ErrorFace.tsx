import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { linking } from '@/platform/linking';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { ApkDownloadState } from '@/updates/types';

const store = useKalvioStore.getState;

export function ErrorFace({ download }: { download: ApkDownloadState }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { errorMessage, downloadUrl, isSecurityError } = download;
  const downloadInBrowser = () => {
    inBackground(() => linking.open(downloadUrl));
    store().cancelApkDownload();
  };
  return (
    <>
      <Text style={[typography.bodyMd, styles.message, { color: colors.onSurfaceVariant }]}>
        {errorMessage || t('updateOverlay.retryHint')}
      </Text>
      <View style={{ gap: spacing.sm }}>
        <Button
          fullWidth
          icon="sys-ota"
          label={t('updateOverlay.retryDownload')}
          onPress={() => inBackground(() => store().retryInAppApkDownload())}
        />
        {/* A browser would verify nothing of what the app has refused. */}
        {downloadUrl && !isSecurityError ? (
          <Button
            fullWidth
            variant="outline"
            label={t('updateOverlay.downloadInBrowser')}
            onPress={downloadInBrowser}
          />
        ) : null}
        <Button
          fullWidth
          variant="ghost"
          label={t('common.close')}
          onPress={() => store().cancelApkDownload()}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({ message: { textAlign: 'center' } });
