/** "9+" where a larger number has no room. */
export function cappedCount(count: number, largest: number): string {
  return count > largest ? `${largest}+` : String(count);
}
