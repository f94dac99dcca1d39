import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { isUpdatedByHand } from '@/core/appConfig';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, Button, Card, KalvioIcon, ReleaseChangelogCard, useTheme } from '@/design';
import type { PackageUpdate, ParsedReleaseNotes } from '@/domain/records/release';
import { installer } from '@/platform/installer';
import { useKalvioStore } from '@/store/useKalvioStore';
import { applyPendingUpdateReload } from '@/updates/overTheAir';
import { PackageActions } from './PackageActions';
import type { PackageUpdateSteps } from './usePackageUpdate';
import type { useUpdateCheck } from './useUpdateCheck';

const ICON_SIZE = 40;

interface StatusCardProps {
  updates: ReturnType<typeof useUpdateCheck>;
  packageOffer: PackageUpdate | null;
  packageSteps: PackageUpdateSteps;
}

/** What the last check has found, with the step that follows from it. */
export function StatusCard({ updates, packageOffer, packageSteps }: StatusCardProps) {
  const { t } = useAppTranslation('profile');
  const { check, checkedAt, error } = updates;
  if (updates.isChecking) {
    return <Face title={t('updates.checkingTitle')} text={t('updates.checkingSubtitle')} />;
  }
  if (updates.isOtaReady) return <OverTheAirFace notes={updates.otaNotes} />;
  if (packageOffer) return <PackageFace offer={packageOffer} steps={packageSteps} />;
  if (error) {
    return (
      <Face
        icon="status-attention"
        title={t('updates.checkErrorTitle')}
        text={t(error === 'networkFailed' ? 'updates.networkFailedError' : 'updates.checkFailedError')}
      >
        <Button fullWidth variant="tonal" label={t('updates.tryAgainBtn')} onPress={() => check()} />
      </Face>
    );
  }
  if (updates.isUnchecked) {
    return (
      <Face
        icon="sys-ota"
        title={t('updates.notCheckedTitle')}
        text={t(installer.isSupported ? 'updates.comesFromStore' : 'updates.comesWithPage')}
      />
    );
  }
  return (
    <Face
      icon="status-taken"
      title={t('updates.upToDateTitle')}
      text={checkedAt ? t('updates.checkedTodayAt', { time: checkedAt }) : t('updates.allLatestInstalled')}
    >
      <Button fullWidth variant="tonal" label={t('updates.checkForUpdatesBtn')} onPress={() => check()} />
    </Face>
  );
}

function OverTheAirFace({ notes }: { notes?: ParsedReleaseNotes }) {
  const { t } = useAppTranslation('profile');
  const [isApplying, setIsApplying] = useState(false);

  const handleApplyInstantUpdate = () => {
    if (isApplying) return;
    setIsApplying(true);
    applyPendingUpdateReload().catch(() => {
      setIsApplying(false);
      useKalvioStore.getState().showToast(tCore('updates.restartToast', { ns: 'profile' }));
    });
  };
  return (
    <Face icon="sys-sync" title={t('updates.otaReadyTitle')} text={t('updates.otaReadyBody')}>
      <ReleaseChangelogCard
        title={notes?.title}
        items={notes?.items}
        fallbackNotes={notes?.rawNotes}
        badgeLabel="OTA"
      />
      <Button
        fullWidth
        label={t(isApplying ? 'updates.updatingBtn' : 'updates.updateAndRestartBtn')}
        loading={isApplying}
        onPress={handleApplyInstantUpdate}
      />
    </Face>
  );
}

function PackageFace({ offer, steps }: { offer: PackageUpdate; steps: PackageUpdateSteps }) {
  const { t } = useAppTranslation('profile');
  const { versionName, releaseTitle, changelog, notes } = offer;
  const isDescribed = changelog.length > 0 || Boolean(releaseTitle || notes?.trim());
  const isByHand = isUpdatedByHand();
  return (
    <Face
      icon="sys-sync"
      title={t('updates.apkAvailableTitle', { version: versionName })}
      text={isDescribed || isByHand ? undefined : t('updates.apkFallbackBody')}
    >
      <ReleaseChangelogCard
        title={releaseTitle}
        items={changelog}
        fallbackNotes={notes}
        badgeLabel={`APK · v${versionName}`}
      />
      {isByHand ? <InstallByHand offer={offer} /> : <PackageActions steps={steps} />}
    </Face>
  );
}

function InstallByHand({ offer }: { offer: PackageUpdate }) {
  const { t } = useAppTranslation('profile');
  return (
    <>
      <Banner message={t('updates.installByHand')} />
      {offer.requiresReinstall && <Banner tone="warning" message={t('updates.reinstallByHand')} />}
    </>
  );
}

interface FaceProps {
  /** Without one, a spinner shows that work is under way. */
  icon?: string;
  title: string;
  text?: string;
  children?: ReactNode;
}

function Face({ icon, title, text, children }: FaceProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <Card style={{ gap: spacing.lg }}>
      <View style={[styles.head, { gap: spacing.md }]}>
        <View aria-hidden style={styles.icon}>
          {icon ? (
            <KalvioIcon name={icon} size={ICON_SIZE} appearance="3d" />
          ) : (
            <ActivityIndicator aria-hidden color={colors.primary} />
          )}
        </View>
        <View role="status" aria-live="polite" style={[styles.texts, { gap: spacing.xs }]}>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>{title}</Text>
          {text ? <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{text}</Text> : null}
        </View>
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center' },
  icon: { width: ICON_SIZE, height: ICON_SIZE, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
