/** The device's language and locale texts, most preferred first, as the platform writes them. */
export function getLocaleCandidates(): string[] {
  const preferred = typeof navigator === 'undefined' ? [] : (navigator.languages ?? []);
  return [...preferred, Intl.DateTimeFormat().resolvedOptions().locale];
}
