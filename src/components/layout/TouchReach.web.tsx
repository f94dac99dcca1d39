import { type Insets, View } from 'react-native';

/** Reaches out of the pressable that holds it, so that a touch beside the pressable counts as one on it. */
export function TouchReach({ top = 0, right = 0, bottom = 0, left = 0 }: Insets) {
  return (
    <View
      aria-hidden
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }}
    />
  );
}
