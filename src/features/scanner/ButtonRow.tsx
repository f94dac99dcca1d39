import { StyleSheet, View } from 'react-native';
import type { ButtonProps } from '@/components/controls/Button';
import { Button, useTheme } from '@/design';

/** Buttons beside each other; one below the other where a label needs the room. */
export function ButtonRow({ buttons }: { buttons: readonly ButtonProps[] }) {
  const { spacing } = useTheme().theme;
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      {buttons.map((button) => (
        <Button key={button.label} {...button} style={styles.button} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap' },
  button: { flexGrow: 1 },
});
