import { router } from 'expo-router';
import { linking } from '@/platform/linking';
import { isOpenedByShell } from './systemLinks';

/** Belongs to the run, not to the shell: mounted anew after a crash, it must not open the same link again. */
let isTaken = false;

/** Hands over the link with which the app was started. Tells whether that leads on from Today to another screen. */
export function takeStartLink(handleUrl: (url: string | null) => void, pathname: string): boolean {
  if (isTaken) return false;
  isTaken = true;
  linking.getInitialUrl().then(handleUrl, () => {});
  // A browser has gone to the address by itself. The screen comes back above Today, once the family is loaded.
  const leadsOn = isOpenedByShell(`https://start${pathname}`);
  if (leadsOn) router.replace('/');
  return leadsOn;
}
