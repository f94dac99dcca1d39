import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { ReleaseChangelogCard } from '@/components/updates/ReleaseChangelogCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { apkUpdater } from '@/updates/apkUpdater';
import type { ApkDownloadState } from '@/updates/types';
import { megabytes } from './updateFigures';

const CHANGELOG_HEIGHT = 180;

export function ReadyFace({ download }: { download: ApkDownloadState }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const { versionName: version, versionCode: build, totalBytes, downloadedBytes } = download;
  return (
    <>
      <Text style={[typography.bodyMd, styles.centred, { color: colors.onSurfaceVariant }]}>
        {t('updateOverlay.readyBody', {
          version,
          build,
          sizeMb: megabytes(totalBytes || downloadedBytes, locale),
        })}
      </Text>
      <ReleaseChangelogCard
        title={download.releaseTitle}
        items={download.changelog}
        fallbackNotes={download.notes}
        badgeLabel={version && `v${version}`}
        maxHeight={CHANGELOG_HEIGHT}
      />
      <InstallProblem download={download} />
      <View style={{ gap: spacing.xs }}>
        <Button
          fullWidth
          size="lg"
          icon="sys-ota"
          label={t('updateOverlay.installNow')}
          onPress={() => inBackground(() => useKalvioStore.getState().installDownloadedApk())}
        />
        <Button
          fullWidth
          variant="ghost"
          label={t('updateOverlay.installLater')}
          onPress={() => useKalvioStore.getState().dismissApkInstallPrompt()}
        />
      </View>
    </>
  );
}

/** Why the last attempt to install did not open the installer. */
function InstallProblem({ download }: { download: ApkDownloadState }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { needsInstallPermission, errorMessage } = download;
  if (needsInstallPermission) {
    return (
      <View
        role="alert"
        style={{
          gap: spacing.md,
          padding: spacing.md,
          borderRadius: radius.md,
          backgroundColor: colors.warningContainer,
        }}
      >
        <Text style={[typography.bodyMd, { color: colors.onWarningContainer }]}>
          {errorMessage || t('updateOverlay.installPermissionHint')}
        </Text>
        <Button
          size="sm"
          variant="outline"
          label={t('updateOverlay.openInstallPermission')}
          onPress={() => inBackground(apkUpdater.openUnknownSourcesSettings)}
        />
      </View>
    );
  }
  return errorMessage ? (
    <Text role="alert" style={[typography.bodyMd, styles.centred, { color: colors.error }]}>
      {errorMessage}
    </Text>
  ) : null;
}

const styles = StyleSheet.create({ centred: { textAlign: 'center' } });
