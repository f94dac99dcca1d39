import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from './DecorativeIcon';

const TICK_SIZE = 16;

/** The box of a row that can be ticked. */
export function CheckMark({ checked }: { checked: boolean }) {
  const { colors } = useTheme().theme;
  return (
    <View
      style={[
        styles.mark,
        styles.box,
        checked
          ? { backgroundColor: colors.primary, borderColor: colors.primary }
          : { borderColor: colors.outline },
      ]}
    >
      {checked && <DecorativeIcon name="sys-confirm" size={TICK_SIZE} color={colors.onPrimary} />}
    </View>
  );
}

/** The ring of a row of which one among several is chosen. */
export function RadioMark({ selected }: { selected: boolean }) {
  const { colors } = useTheme().theme;
  return (
    <View style={[styles.mark, styles.ring, { borderColor: selected ? colors.primary : colors.outline }]}>
      {selected && <View style={[styles.dot, { borderColor: colors.primary }]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  box: { width: 24, height: 24, borderRadius: 6, borderWidth: 1.8 },
  ring: { width: 22, height: 22, borderRadius: 11, borderWidth: 2 },
  // A border all through: Windows' high contrast shows no fill.
  dot: { width: 10, height: 10, borderRadius: 5, borderWidth: 5 },
});
