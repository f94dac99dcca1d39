/** How a member is named on a button: by the first name alone. */
export function firstWord(name: string): string {
  return name.trim().split(/\s+/, 1)[0];
}
