import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import type { PermissionAnswer } from '@/platform/permissions/types';
import { systemSettings } from '@/platform/systemSettings';

export interface CameraPermissionCardProps {
  mode: 'barcode' | 'ocr';
  cameraPermission: PermissionAnswer | null;
  requestingPermission: boolean;
  permissionHintVisible: boolean;
  onRequestPermission: () => void;
  onOpenSettings: () => void;
}

/** Stands where the camera's picture will be. Once the system no longer asks, its settings are the only way. */
export function CameraPermissionCard({
  mode,
  cameraPermission,
  requestingPermission,
  permissionHintVisible,
  onRequestPermission,
  onOpenSettings,
}: CameraPermissionCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const isAbsent = cameraPermission?.status === 'unsupported';
  const isBlocked = cameraPermission?.canAskAgain === false;
  const opensSettings = systemSettings.isSupported;
  const needsHelp = opensSettings && (permissionHintVisible || cameraPermission?.status === 'denied');
  // After a refusal Firefox asks no more, although it says that it would.
  const isRefused = isBlocked || (permissionHintVisible && !opensSettings);
  const blockedText = opensSettings
    ? t('scanner.viewport.permissionBlockedDesc')
    : t('permissions.blockedInBrowser', { ns: 'auth' });
  return (
    <View
      style={[
        styles.card,
        {
          gap: spacing.sm,
          padding: spacing.lg,
          borderRadius: radius.md,
          backgroundColor: colors.glass.cardSubtleFill,
        },
      ]}
    >
      <DecorativeIcon name={mode === 'ocr' ? 'sys-camera' : 'qr_code_scanner'} size={36} appearance="3d" />
      <Text style={[typography.titleMd, styles.centred, { color: colors.onSurface }]}>
        {isAbsent
          ? t('permissions.noCamera', { ns: 'auth' })
          : t(isBlocked ? 'scanner.viewport.permissionBlockedTitle' : 'scanner.viewport.enableCameraTitle')}
      </Text>
      {!isAbsent && (
        <Text style={[typography.bodySm, styles.centred, { color: colors.onSurfaceVariant }]}>
          {isRefused ? blockedText : t('scanner.viewport.enableCameraDesc')}
        </Text>
      )}
      {(opensSettings || !isBlocked) && (
        <Button
          icon={isBlocked ? 'nav-settings' : 'sys-camera'}
          label={t(isBlocked ? 'scanner.viewport.openCameraSettings' : 'scanner.viewport.allowCamera')}
          loading={requestingPermission}
          onPress={onRequestPermission}
        />
      )}
      {needsHelp && !isBlocked && (
        <Button
          variant="tonal"
          size="sm"
          icon="nav-settings"
          label={t('scanner.viewport.openPhoneSettings')}
          onPress={onOpenSettings}
        />
      )}
      {needsHelp && (
        <Text style={[typography.labelMd, styles.centred, { color: colors.onSurfaceVariant }]}>
          {t('scanner.viewport.androidOverlayTip')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { minHeight: 240, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
});
