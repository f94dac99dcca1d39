/** Reads a text of a stored record, which may be missing whatever its type says. */
export function trimmed(text: string | null | undefined): string {
  return text?.trim() ?? '';
}

/** For comparing names and addresses. */
export function folded(text: string | null | undefined): string {
  return trimmed(text).toLowerCase();
}
