/** Decides what the navigation does with a link that the system hands to the app; null ignores it. */
export function redirectSystemPath({ path }: { path: string; initial?: boolean }): string | null {
  return path;
}
