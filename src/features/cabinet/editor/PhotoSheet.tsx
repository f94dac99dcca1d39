import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, useTheme } from '@/design';
import type { usePackagePhoto } from './usePackagePhoto';

type PhotoSheetProps = ReturnType<typeof usePackagePhoto> & { hasPhoto: boolean };

export function PhotoSheet({
  sheetOpen,
  closeSheet,
  handlePickPhotoFromSheet,
  removePhoto,
  hasPhoto,
}: PhotoSheetProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <BottomSheet visible={sheetOpen} title={t('edit.photoSheet.title')} onClose={closeSheet}>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('edit.photoSheet.description')}
      </Text>
      <View style={[styles.sideBySide, { gap: spacing.sm }]}>
        <Button
          variant="tonal"
          icon="sys-camera"
          label={t('edit.photoSheet.takePhoto')}
          onPress={() => handlePickPhotoFromSheet('camera')}
          fullWidth
          style={styles.source}
        />
        <Button
          variant="tonal"
          icon="sys-photo"
          label={t('edit.photoSheet.fromGallery')}
          onPress={() => handlePickPhotoFromSheet('gallery')}
          fullWidth
          style={styles.source}
        />
      </View>
      {hasPhoto && (
        <Button
          variant="danger"
          size="sm"
          icon="sys-delete"
          label={t('edit.photoSheet.removePhoto')}
          onPress={() => removePhoto()}
          fullWidth
        />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sideBySide: { flexDirection: 'row', flexWrap: 'wrap' },
  source: { flexGrow: 1 },
});
