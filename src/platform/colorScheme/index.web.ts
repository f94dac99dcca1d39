/** The browser draws its own parts by it: scroll bars, fields for dates, and the dialogs of `pageDialog`. */
export function declareColorScheme(isDark: boolean): void {
  document.documentElement.style.colorScheme = isDark ? 'dark' : 'light';
}
