import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { Button } from '../controls/Button';
import { BottomSheet } from '../layout/BottomSheet';
import type { PhotoSource } from './pickPhoto';

interface AvatarSheetProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  /** Close the sheet and hand the source to `chooseAvatarPhoto`. */
  onPhoto: (from: PhotoSource) => void;
  /** Leads to the ready pictures below it. */
  hint: string;
  /** The ready pictures: `PersonPortraits` or `PetAvatars`. */
  children: ReactNode;
  withoutLabel: string;
  onWithout: () => void;
}

/** Where a member gets a picture: an own photo, a ready one, or none. */
export function AvatarSheet({
  visible,
  title,
  onClose,
  onPhoto,
  hint,
  children,
  withoutLabel,
  onWithout,
}: AvatarSheetProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <BottomSheet visible={visible} title={title} onClose={onClose}>
      <View style={[styles.sideBySide, { gap: spacing.sm }]}>
        <Button
          variant="tonal"
          icon="sys-photo"
          label={t('avatar.galleryBtn')}
          onPress={() => onPhoto('library')}
          fullWidth
          style={styles.source}
          testID="avatar-gallery-btn"
        />
        <Button
          variant="tonal"
          icon="sys-camera"
          label={t('avatar.cameraBtn')}
          onPress={() => onPhoto('camera')}
          fullWidth
          style={styles.source}
          testID="avatar-camera-btn"
        />
      </View>
      <Text style={[typography.labelLg, { color: colors.onSurfaceVariant }]}>{hint}</Text>
      {children}
      <Button variant="outline" fullWidth label={withoutLabel} onPress={() => onWithout()} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sideBySide: { flexDirection: 'row', flexWrap: 'wrap' },
  source: { flexGrow: 1 },
});
