/** Tells the system whether the app is drawn dark. A phone's own dialogs follow the phone's setting. */
export function declareColorScheme(_isDark: boolean): void {}
