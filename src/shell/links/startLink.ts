import { router } from 'expo-router';
import { linking } from '@/platform/linking';
import { isOpenedByShell } from './systemLinks';

/**
 * The link with which a page or an activity was started. It belongs to the root layout: a shell that is mounted anew
 * after a crash must not open it again, while a new activity in a living process brings a link of its own.
 */
export function createStartLink() {
  let isTaken = false;
  return {
    /** Hands the link over, once. Tells whether it leads on from Today to another screen. */
    take(handleUrl: (url: string | null) => void, pathname: string): boolean {
      if (isTaken) return false;
      isTaken = true;
      linking.getInitialUrl().then(handleUrl, () => {});
      // A browser has gone to the address by itself. The screen comes back above Today, once the family is loaded.
      const leadsOn = isOpenedByShell(`https://start${pathname}`);
      if (leadsOn) router.replace('/');
      return leadsOn;
    },
  };
}

export type StartLink = ReturnType<typeof createStartLink>;
