/*
 * Offers the one action that fits the state of the package update: follow a running download,
 * install a finished one, answer the reinstall question, or start. The download state comes from
 * the store, while the question and the check before it come from the steps passed in.
 */
import { View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, ProgressBar, useTheme } from '@/design';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { ReinstallNotice } from './ReinstallNotice';
import type { PackageUpdateSteps } from './usePackageUpdate';

/** An empty bar shows a sliver: something has begun. */
const LEAST_FILL = 0.04;

/** The next step towards the new package. */
export function PackageActions({ steps }: { steps: PackageUpdateSteps }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const status = useKalvioStore((state) => state.apkDownload.status);
  const progress = useKalvioStore((state) => state.apkDownload.progress);
  const expandApkDownloadModal = useKalvioStore((state) => state.expandApkDownloadModal);
  const installDownloadedApk = useKalvioStore((state) => state.installDownloadedApk);

  // The download is looked at before the decision, so a running or finished one takes the place of
  // the reinstall notice.
  if (status === 'downloading') {
    // Progress is a fraction: 0.256 reads as 26 percent. At 0 the label says 0 while the bar is
    // drawn at 0.04.
    const downloading = t('updates.downloadingBtn', { percent: Math.round(progress * 100) });
    return (
      <View style={{ gap: spacing.md }}>
        <ProgressBar label={downloading} progress={Math.max(LEAST_FILL, progress)} />
        <Button fullWidth variant="tonal" label={downloading} onPress={() => expandApkDownloadModal()} />
      </View>
    );
  }
  if (status === 'ready') {
    return (
      <Button
        fullWidth
        icon="sys-ota"
        label={t('updates.installUpdateBtn')}
        onPress={() => inBackground(installDownloadedApk)}
      />
    );
  }
  if (steps.decision) {
    return <ReinstallNotice steps={steps} wouldLoseData={steps.decision.showUnsyncedWarning} />;
  }
  // While the guard runs, the same button stays in place with another label and its loading state.
  return (
    <Button
      fullWidth
      icon="sys-ota"
      label={t(steps.isGuardRunning ? 'updates.checkingSyncBtn' : 'updates.downloadAndInstallBtn')}
      loading={steps.isGuardRunning}
      onPress={() => steps.handleStartApkUpdate()}
    />
  );
}
