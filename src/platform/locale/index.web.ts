/** The languages that the user has chosen for the device, most preferred first, such as "ru-RU". */
export function getLocaleCandidates(): string[] {
  return typeof navigator === 'undefined' ? [] : [...(navigator.languages ?? [])];
}

/** Tells the browser in which language the page is: its screen reader chooses the voice by it. */
export function declareLanguage(locale: string): void {
  document.documentElement.lang = locale;
}
