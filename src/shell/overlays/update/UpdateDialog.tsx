import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Badge } from '@/components/controls/Badge';
import { ModalLayer } from '@/components/layout/ModalLayer';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { ApkDownloadState } from '@/updates/types';
import { DownloadingFace } from './DownloadingFace';
import { ErrorFace } from './ErrorFace';
import { ReadyFace } from './ReadyFace';
import { UpdateHero } from './UpdateHero';
import type { UpdateMotion } from './useUpdateMotion';

type ShownStatus = Exclude<ApkDownloadState['status'], 'idle'>;

const titles = {
  downloading: 'updateOverlay.titleDownloading',
  ready: 'updateOverlay.titleReady',
  error: 'updateOverlay.titleError',
} as const;

interface UpdateDialogProps {
  download: ApkDownloadState;
  motion: UpdateMotion;
}

/** Says how a package's download stands, and offers what can be done about it. */
export function UpdateDialog({ download, motion }: UpdateDialogProps) {
  const { t } = useAppTranslation('ui');
  const status = download.promptVisible && download.status !== 'idle' ? download.status : null;
  const leave = () => {
    const { backgroundApkDownload, dismissApkInstallPrompt } = useKalvioStore.getState();
    if (status === 'downloading') backgroundApkDownload();
    else dismissApkInstallPrompt();
  };
  return (
    <ModalLayer
      visible={status !== null}
      label={status ? t(titles[status]) : ''}
      onRequestClose={leave}
      coversStatusBar
    >
      {status && <Panel status={status} download={download} motion={motion} />}
    </ModalLayer>
  );
}

function Panel({ status, download, motion }: UpdateDialogProps & { status: ShownStatus }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    // With large letters on a small screen the panel is higher than the window.
    <ScrollView
      style={{ backgroundColor: colors.scrim }}
      contentContainerStyle={[styles.backdrop, { padding: spacing.lg }]}
    >
      {/* The glass lets a little through, which must not be letters of the screen behind it. */}
      <View style={[styles.holder, { borderRadius: radius.xxl, backgroundColor: colors.surface }]}>
        <GlassSurface
          depth="panel"
          borderRadius={radius.xxl}
          padding={spacing.xl}
          testID="update-dialog"
          style={{ gap: spacing.lg }}
        >
          <View style={[styles.head, { gap: spacing.md }]}>
            <UpdateHero status={status} motion={motion} />
            <View>
              <StatusBadge status={status} download={download} />
            </View>
            <Text
              role="heading"
              aria-level={2}
              style={[typography.headlineSm, styles.title, { color: colors.onSurface }]}
            >
              {t(titles[status])}
            </Text>
          </View>
          {status === 'downloading' && <DownloadingFace download={download} motion={motion} />}
          {status === 'ready' && <ReadyFace download={download} />}
          {status === 'error' && <ErrorFace download={download} />}
        </GlassSurface>
      </View>
    </ScrollView>
  );
}

function StatusBadge({ status, download }: { status: ShownStatus; download: ApkDownloadState }) {
  const { t } = useAppTranslation('ui');
  switch (status) {
    case 'ready':
      return <Badge tone="success" icon="status-taken" label={t('updateOverlay.badgeComplete')} />;
    case 'error':
      return <Badge tone="error" icon="status-attention" label={t('updateOverlay.badgeError')} />;
    case 'downloading': {
      const { versionName: version, versionCode: build } = download;
      const label = t('updateOverlay.badgeDownloading', { version, build });
      return <Badge tone="primary" icon="sys-ota" label={label} />;
    }
  }
}

const styles = StyleSheet.create({
  backdrop: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  holder: { width: '100%', maxWidth: 400 },
  head: { alignItems: 'center' },
  title: { textAlign: 'center' },
});
