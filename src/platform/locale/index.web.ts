/** The languages that the user has chosen for the device, most preferred first, such as "ru-RU". */
export function getLocaleCandidates(): string[] {
  return typeof navigator === 'undefined' ? [] : [...(navigator.languages ?? [])];
}
