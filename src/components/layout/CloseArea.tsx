import { Pressable, StyleSheet } from 'react-native';

interface CloseAreaProps {
  label: string;
  onClose: () => void;
}

/**
 * What lies around a sheet: pressing it closes the sheet. It comes after the sheet, which lies above it by a `zIndex`
 * of 1, so that a screen reader comes to the sheet first. The keyboard has the close button and Escape.
 */
export function CloseArea({ label, onClose }: CloseAreaProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      tabIndex={-1}
      onPress={() => onClose()}
      style={styles.around}
    />
  );
}

const styles = StyleSheet.create({
  around: { ...StyleSheet.absoluteFill, zIndex: 0 },
});
