import { StyleSheet, Text, View } from 'react-native';
import { ALL_KALVIO_ICONS, KALVIO_PNG_ASSETS, KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { GallerySection } from './GallerySection';

/** Every glyph, at rest and active, and every picture, both also as small as rows and badges show them. */
export function IconGallery() {
  const { colors } = useTheme().theme;
  return (
    <>
      <GallerySection title={`Glyphs: ${ALL_KALVIO_ICONS.length}`} inRow>
        {ALL_KALVIO_ICONS.map(({ id }) => (
          <Sample key={id} name={id}>
            <KalvioIcon name={id} size={32} appearance="glyph" />
            <KalvioIcon name={id} size={32} appearance="glyph" active color={colors.primary} />
            <KalvioIcon name={id} size={18} appearance="glyph" />
          </Sample>
        ))}
      </GallerySection>
      <GallerySection title={`Pictures: ${Object.keys(KALVIO_PNG_ASSETS).length}`} inRow>
        {Object.keys(KALVIO_PNG_ASSETS).map((name) => (
          <Sample key={name} name={name}>
            <KalvioIcon name={name} size={56} appearance="3d" />
            <View style={styles.small}>
              <KalvioIcon name={name} size={24} appearance="3d" />
              <KalvioIcon name={name} size={18} appearance="3d" />
            </View>
          </Sample>
        ))}
      </GallerySection>
    </>
  );
}

function Sample({ name, children }: { name: string; children: React.ReactNode }) {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={[styles.sample, { backgroundColor: colors.glass.cardFill }]}>
      <View style={styles.icons}>{children}</View>
      <Text style={[typography.labelSm, styles.name, { color: colors.onSurfaceVariant }]}>{name}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  sample: { width: 112, padding: 8, gap: 6, alignItems: 'center', borderRadius: 12 },
  icons: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  small: { alignItems: 'center', gap: 8 },
  name: { textAlign: 'center' },
});
