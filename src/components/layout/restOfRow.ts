import type { ViewStyle } from 'react-native';

/**
 * For the texts of a row that wraps: they take what its other parts leave, and a line of their own where that is less
 * than `leastWidth`, as with large letters. Without it, a word would stand letter below letter.
 */
export function restOfRow(leastWidth: number) {
  return { flexGrow: 1, flexShrink: 1, flexBasis: leastWidth, minWidth: 0 } satisfies ViewStyle;
}

/** Of the font's size, for bold Cyrillic letters, which are the widest. */
const LETTER_WIDTH = 0.62;

/**
 * About the least width in which no word of a text breaks: for texts that people enter, such as names and addresses. A
 * record of another version may lack them.
 */
export function widthOfLongestWord(text: string | undefined, { fontSize }: { fontSize: number }): number {
  return Math.max(...(text ?? '').split(/\s/).map((word) => word.length)) * fontSize * LETTER_WIDTH;
}
