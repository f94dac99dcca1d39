import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { appConfig } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { MedicationFormTile, useTheme } from '@/design';
import { resolveMedicinePhotoSource } from '@/domain/cabinet/medicinePhoto';
import { useAuthorizedImage } from '@/platform/authorizedImage';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { EditorForm } from './editorForm';
import { PhotoSheet } from './PhotoSheet';
import type { MedicineEditing } from './useMedicineEditor';
import { usePackagePhoto } from './usePackagePhoto';

const PREVIEW_SIZE = 64;

/** The package as the cabinet will show it, and the way to another picture. */
export function PackagePhoto(editing: MedicineEditing) {
  const { form } = editing;
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const accessToken = useKalvioStore(accessTokenOf);
  const source = resolveMedicinePhotoSource(form, appConfig.apiBaseUrl, accessToken);
  const photo = usePackagePhoto(editing);
  return (
    <>
      <PressArea
        aria-label={t(source ? 'edit.identity.changeCoverA11y' : 'edit.identity.addCoverA11y')}
        onPress={photo.openSheet}
        testID="medicine-photo"
        style={[styles.row, { gap: spacing.md, borderRadius: radius.md }]}
      >
        <View>
          <Preview form={form} source={source} />
          <View
            style={[styles.badge, { backgroundColor: colors.primary, borderColor: colors.surfaceLowest }]}
          >
            <DecorativeIcon name="sys-camera" size={12} color={colors.onPrimary} appearance="glyph" />
          </View>
        </View>
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>
            {t(source ? 'edit.identity.photoAddedTitle' : 'edit.identity.coverTitle')}
          </Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t(source ? 'edit.identity.photoAddedSubtitle' : 'edit.identity.coverSubtitle')}
          </Text>
        </View>
        <DecorativeIcon
          name="sys-chevron-right"
          size={18}
          color={colors.onSurfaceVariant}
          appearance="glyph"
        />
      </PressArea>
      <PhotoSheet {...photo} hasPhoto={source !== null} />
    </>
  );
}

interface PreviewProps {
  form: EditorForm;
  source: ReturnType<typeof resolveMedicinePhotoSource>;
}

/** The form's picture stands in until the photo is there. */
function Preview({ form, source }: PreviewProps) {
  const { radius } = useTheme().theme;
  const image = useAuthorizedImage(source);
  const [failedUri, setFailedUri] = useState<string | null>(null);
  if (!image || image.uri === failedUri) return <MedicationFormTile form={form.form} size={PREVIEW_SIZE} />;
  return (
    <Image
      source={image}
      aria-hidden
      resizeMode="cover"
      onError={() => setFailedUri(image.uri)}
      style={{ width: PREVIEW_SIZE, height: PREVIEW_SIZE, borderRadius: radius.md }}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  badge: {
    position: 'absolute',
    right: -5,
    bottom: -5,
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
