import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';

interface GallerySectionProps {
  title: string;
  /** Puts the samples beside each other instead of one below the other. */
  inRow?: boolean;
  children: ReactNode;
}

export function GallerySection({ title, inRow = false, children }: GallerySectionProps) {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurfaceVariant }]}>
        {title}
      </Text>
      <View style={inRow ? styles.row : styles.column}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12, width: '100%' },
  column: { gap: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
});
