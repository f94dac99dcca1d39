import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { once } from '../presses/pressOnce';
import { rowDivider, rowFocusRing, rowLine } from './rowParts';

const DISABLED_OPACITY = 0.65;

interface UnfoldingRowProps {
  expanded: boolean;
  disabled: boolean;
  onToggle: () => void;
  isLast: boolean;
  testID?: string;
  /** The pressable part of the line. */
  header: ReactNode;
  /** Stands beside the pressable part; pressing it does not unfold the row. */
  beside?: ReactNode;
  /** Shown under the line while it is unfolded. A disabled row shows none. */
  children: ReactNode;
}

/** A row whose line unfolds something below it. */
export function UnfoldingRow({
  expanded,
  disabled,
  onToggle,
  isLast,
  testID,
  header,
  beside,
  children,
}: UnfoldingRowProps) {
  const { theme } = useTheme();
  const { focused, focusHandlers } = useFocusRing();
  const open = expanded && !disabled;

  const opacity = (pressed: boolean): ViewStyle | undefined => {
    if (disabled) return { opacity: DISABLED_OPACITY };
    return pressed ? { opacity: theme.opacity.pressed } : undefined;
  };

  return (
    <View style={rowDivider(theme, isLast)}>
      <View style={styles.line}>
        <Pressable
          {...focusHandlers}
          role="button"
          aria-expanded={open}
          disabled={disabled}
          testID={testID}
          onPress={once(() => onToggle())}
          style={({ pressed }) => [rowLine, styles.header, rowFocusRing(theme, focused), opacity(pressed)]}
        >
          {header}
        </Pressable>
        {beside && <View style={styles.beside}>{beside}</View>}
      </View>
      {open && children}
    </View>
  );
}

/** Points down while there is something to unfold, and up while it is unfolded. */
export function UnfoldChevron({ expanded, size }: { expanded: boolean; size: number }) {
  const { colors } = useTheme().theme;
  return (
    <View style={expanded ? styles.up : styles.down}>
      <DecorativeIcon
        name="sys-chevron-right"
        size={size}
        color={expanded ? colors.primary : colors.onSurfaceVariant}
        // A picture would not turn to the primary colour.
        appearance="glyph"
      />
    </View>
  );
}

interface ValuePillProps {
  label: string;
  expanded: boolean;
  chevronSize: number;
  style?: ViewStyle;
}

/** The present value of a row, with the sign that it unfolds. */
export function ValuePill({ label, expanded, chevronSize, style }: ValuePillProps) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.pill,
        { borderRadius: radius.full },
        expanded
          ? { backgroundColor: colors.primarySoft, borderColor: colors.primary }
          : { backgroundColor: colors.glass.cardSubtleFill, borderColor: colors.glass.rimBorder },
        style,
      ]}
    >
      <Text
        style={[
          typography.labelMd,
          styles.pillLabel,
          { color: expanded ? colors.primary : colors.onSurface },
        ]}
      >
        {label}
      </Text>
      <UnfoldChevron expanded={expanded} size={chevronSize} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  header: { flex: 1, minWidth: 0 },
  beside: { paddingRight: 14, paddingVertical: 6 },
  down: { transform: [{ rotate: '90deg' }], flexShrink: 0 },
  up: { transform: [{ rotate: '-90deg' }], flexShrink: 0 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    flexShrink: 1,
    borderWidth: 1,
    paddingHorizontal: 12,
    paddingVertical: 6,
  },
  pillLabel: { flexShrink: 1, fontWeight: '600' },
});
