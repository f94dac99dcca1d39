/*
 * Draws one choice of a radio group as a pressable row: the radio mark, a title with an optional
 * badge, and an explaining line beneath. The row keeps no choice of its own: a press only calls
 * onSelect, and mark, border and background change once the parent passes a new value for
 * selected. The one state it reads for itself is keyboard focus, which decides about the ring.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { RadioMark } from '@/components/controls/ChoiceMarks';
import { pressOnSpace } from '@/components/controls/spaceKey';
import { Badge, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';

interface FocusPresetRowProps {
  title: string;
  subtitle: string;
  badge?: string;
  selected: boolean;
  onSelect: () => void;
  testID: string;
}

/**
 * onPress wraps onSelect so that the press event is not handed on as an argument. The ring entry
 * stands last in the style list, where it wins over the row's own styles.
 */
export function FocusPresetRow({ title, subtitle, badge, selected, onSelect, testID }: FocusPresetRowProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(onSelect)}
      role="radio"
      accessibilityState={{ selected }}
      aria-checked={selected}
      testID={testID}
      onPress={() => onSelect()}
      style={[
        styles.row,
        {
          borderRadius: radius.md,
          borderColor: selected ? colors.primary : colors.outlineVariant,
          backgroundColor: selected ? colors.primarySoft : colors.glass.cardFill,
        },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <RadioMark selected={selected} />
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
          {badge && <Badge tone="success" label={badge} />}
        </View>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
