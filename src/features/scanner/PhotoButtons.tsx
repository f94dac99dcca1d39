import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';

export interface PhotoButtonsProps {
  ocrBusy: boolean;
  onCaptureOcrPhoto: () => void;
  onPickGalleryPhoto: () => void;
}

/** Takes a photo of the box, or chooses one. */
export function PhotoButtons({ ocrBusy, onCaptureOcrPhoto, onPickGalleryPhoto }: PhotoButtonsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      <Button
        icon="sys-camera"
        label={t(ocrBusy ? 'scanner.viewport.ocrScanningBtn' : 'scanner.viewport.takePhotoBtn')}
        loading={ocrBusy}
        onPress={onCaptureOcrPhoto}
        style={styles.camera}
      />
      <Button
        variant="tonal"
        icon="sys-photo"
        label={t('scanner.viewport.galleryBtn')}
        disabled={ocrBusy}
        onPress={onPickGalleryPhoto}
        style={styles.gallery}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  camera: { flex: 1.4 },
  gallery: { flex: 1 },
});
