import type { Insets } from 'react-native';

/**
 * Belongs into a pressable that is smaller than a finger. Pass it the same insets as the pressable's `hitSlop`, which
 * a browser does not know.
 */
export function TouchReach(_reach: Insets) {
  return null;
}
