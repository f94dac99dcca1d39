import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useTheme } from '@/design/theme';

/** Shows until the family is loaded. */
export function StartSplash() {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={[styles.window, { backgroundColor: colors.background }]}>
      <View style={[styles.tile, { backgroundColor: colors.primary }]}>
        <DecorativeIcon name="sys-heart-pulse" size={36} color={colors.onPrimary} appearance="glyph" />
      </View>
      <Text style={[typography.headlineMd, { color: colors.onSurface }]}>Kalvio</Text>
      <ActivityIndicator aria-label="Kalvio" color={colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14 },
  tile: { width: 68, height: 68, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
