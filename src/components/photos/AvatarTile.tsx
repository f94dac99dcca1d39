import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { PressArea } from '../controls/PressArea';
import { useIsTight } from './useIsTight';

/** Tiles of one width, three in a row where their words fit. */
export function AvatarTiles({ children }: { children: ReactNode }) {
  return <View style={styles.tiles}>{children}</View>;
}

interface AvatarTileProps {
  label: string;
  selected?: boolean;
  onPress: () => void;
  /** The picture; the label says what it shows. */
  children: ReactNode;
  testID?: string;
}

export function AvatarTile({ label, selected = false, onPress, children, testID }: AvatarTileProps) {
  const { theme } = useTheme();
  const { colors, radius, spacing, typography } = theme;
  const columns = useIsTight() ? 2 : 3;
  return (
    <View style={[styles.place, { width: `${100 / columns}%` }]}>
      <PressArea
        accessibilityState={{ selected }}
        aria-pressed={selected}
        testID={testID}
        onPress={onPress}
        style={[
          styles.tile,
          {
            gap: spacing.xs,
            padding: spacing.sm,
            borderRadius: radius.md,
            backgroundColor: selected ? colors.secondaryContainer : colors.glass.cardFill,
            borderColor: selected ? colors.primary : colors.glass.rimBorder,
          },
        ]}
      >
        <View aria-hidden>{children}</View>
        <Text
          style={[
            typography.labelMd,
            styles.label,
            { color: selected ? colors.onSecondaryContainer : colors.onSurface },
          ]}
        >
          {label}
        </Text>
      </PressArea>
    </View>
  );
}

const GAP = 8;

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -GAP / 2 },
  place: { padding: GAP / 2 },
  tile: { flexGrow: 1, alignItems: 'center', borderWidth: 1.5 },
  label: { textAlign: 'center' },
});
