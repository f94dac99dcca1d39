import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import { getReinstallGuardCopy } from '@/updates/reinstallGuard';
import type { PackageUpdateSteps } from './usePackageUpdate';

interface ReinstallNoticeProps {
  steps: PackageUpdateSteps;
  /** Something exists only on this device. */
  wouldLoseData: boolean;
}

/** Says what the reinstall means for the user's data. Whoever would lose some is asked twice. */
export function ReinstallNotice({ steps, wouldLoseData }: ReinstallNoticeProps) {
  const { t, locale } = useAppTranslation('profile');
  const copy = getReinstallGuardCopy(locale);
  const { isGuardRunning, setIsConfirmingLoss, startDownload } = steps;
  const later = (
    <Button
      fullWidth
      variant="tonal"
      label={t('updates.reinstallLaterBtn')}
      disabled={isGuardRunning}
      onPress={() => steps.postpone()}
    />
  );

  if (!wouldLoseData) {
    return (
      <Notice title={copy.standardTitle} body={copy.standardBody}>
        <Button fullWidth label={t('updates.reinstallProceedBtn')} onPress={() => startDownload()} />
        {later}
      </Notice>
    );
  }
  if (steps.isConfirmingLoss) {
    return (
      <Notice isWarning title={copy.continueConfirmTitle} body={copy.continueConfirmBody}>
        <Button
          fullWidth
          variant="danger"
          label={t('updates.reinstallConfirmLossBtn')}
          onPress={() => startDownload()}
        />
        <Button
          fullWidth
          variant="tonal"
          label={t('updates.reinstallBackToSyncBtn')}
          onPress={() => setIsConfirmingLoss(false)}
        />
      </Notice>
    );
  }
  return (
    <Notice isWarning title={copy.unsyncedTitle} body={copy.unsyncedBody}>
      <Button
        fullWidth
        label={t(isGuardRunning ? 'updates.reinstallSyncingBtn' : 'updates.reinstallSyncNowBtn')}
        loading={isGuardRunning}
        onPress={() => steps.runGuard()}
      />
      <Button
        fullWidth
        variant="tonal"
        label={t('updates.reinstallContinueWithoutSavingBtn')}
        disabled={isGuardRunning}
        onPress={() => setIsConfirmingLoss(true)}
      />
      {later}
    </Notice>
  );
}

interface NoticeProps {
  title: string;
  body: string;
  isWarning?: boolean;
  children: ReactNode;
}

function Notice({ title, body, isWarning = false, children }: NoticeProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const fill = isWarning ? colors.warningContainer : colors.infoContainer;
  const ink = { color: isWarning ? colors.onWarningContainer : colors.onInfoContainer };
  return (
    <View style={{ gap: spacing.md }}>
      <View
        role="alert"
        style={{ gap: spacing.xs, padding: spacing.md, borderRadius: radius.md, backgroundColor: fill }}
      >
        <Text style={[typography.titleMd, ink]}>{title}</Text>
        <Text style={[typography.bodyMd, ink]}>{body}</Text>
      </View>
      <View style={{ gap: spacing.sm }}>{children}</View>
    </View>
  );
}
