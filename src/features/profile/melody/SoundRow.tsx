import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pressOnce } from '@/components/presses/pressOnce';
import { Badge, RadioButton, useTheme } from '@/design';

interface SoundRowProps {
  label: string;
  subtitle?: string;
  selected: boolean;
  onSelect: () => void;
  /** A small mark after the label, on a sound that this device cannot play. */
  mark?: string;
  /** Buttons after the choice. */
  children?: ReactNode;
}

/** One sound to choose, and to listen to before. */
export function SoundRow({ label, subtitle, selected, onSelect, mark, children }: SoundRowProps) {
  const { opacity, spacing } = useTheme().theme;
  // The second press of a double one would stop what the first began to play.
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      <View style={[styles.choice, mark ? { opacity: opacity.subtle } : undefined]}>
        <RadioButton
          label={label}
          subtitle={subtitle}
          selected={selected}
          onSelect={() => pressOnce(onSelect)}
        />
      </View>
      {mark && <Badge label={mark} />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  choice: { flex: 1, minWidth: 0 },
});
