/**
 * Reads a text of a stored or received record. Records come from other versions, devices and servers: whatever
 * their type says, a text may be missing, and what is no text counts as nothing.
 */
export function trimmed(text: unknown): string {
  return typeof text === 'string' ? text.trim() : '';
}

/** For comparing names and addresses. */
export function folded(text: unknown): string {
  return trimmed(text).toLowerCase();
}

/** Reads a word that stands for something, such as a status or a medication form, in whatever case it comes. */
export function codeWord(text: unknown): string {
  return trimmed(text).toUpperCase();
}

/** Orders dates, times and ids alike on every device, whatever its language. */
export function compareTexts(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}
