/**
 * Reads a field that should hold a text. Notifications come from servers, and records from other versions and
 * devices: whatever else stands there counts as nothing.
 */
export function textOf(value: unknown): string {
  return typeof value === 'string' ? value.trim() : '';
}
