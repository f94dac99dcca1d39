import type { ViewStyle } from 'react-native';

/**
 * For the texts of a row that wraps: they take what its other parts leave, and a line of their own where that is less
 * than `leastWidth`, as with large letters. Without it, a word would stand letter below letter.
 */
export function restOfRow(leastWidth: number) {
  return { flexGrow: 1, flexShrink: 1, flexBasis: leastWidth, minWidth: 0 } satisfies ViewStyle;
}
