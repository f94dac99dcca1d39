import type { Href, ImperativeRouter } from 'expo-router';

/** Goes back; a screen that was opened first, for example from a notification, gives way to `fallback` instead. */
export function safeGoBack(
  router: Pick<ImperativeRouter, 'canGoBack' | 'back' | 'replace'>,
  fallback: Href = '/(tabs)/today',
): void {
  if (router.canGoBack()) router.back();
  else router.replace(fallback);
}
