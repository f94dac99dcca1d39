import { keepStoredData } from '../offline';
import type { PermissionAnswer, Permissions } from './types';

const GRANTED: PermissionAnswer = { granted: true, status: 'granted', canAskAgain: true };
const DENIED: PermissionAnswer = { granted: false, status: 'denied', canAskAgain: false };
const ABSENT: PermissionAnswer = { granted: false, status: 'unsupported', canAskAgain: false };
const UNDETERMINED: PermissionAnswer = { granted: false, status: 'undetermined', canAskAgain: true };

/** The user chooses each photo himself, and the calendar is the page's own: neither needs a permission. */
export const permissions: Permissions = {
  async read(name) {
    if (name === 'camera') return readCamera();
    if (name === 'notifications') return readNotifications();
    return GRANTED;
  },
  async request(name) {
    if (name === 'camera') return requestCamera();
    if (name === 'notifications' && typeof Notification !== 'undefined') {
      // Most browsers agree to keep the data of a page that may show notifications.
      if ((await Notification.requestPermission()) === 'granted') void keepStoredData();
      // A phone's app comes back from the system's request, and then looks at everything anew. A page stays in front.
      globalThis.document?.dispatchEvent(new Event('visibilitychange'));
    }
    return permissions.read(name);
  },
};

function readNotifications(): PermissionAnswer {
  // Safari on an iPhone, and the browsers within other apps, show none of a page's.
  return typeof Notification === 'undefined' ? ABSENT : toAnswer(Notification.permission);
}

async function readCamera(): Promise<PermissionAnswer> {
  // Pages without HTTPS have no camera at all.
  if (typeof navigator === 'undefined' || !navigator.mediaDevices) return ABSENT;
  try {
    // One that is allowed but not there would show a black picture.
    const devices = await navigator.mediaDevices.enumerateDevices();
    if (!devices.some(({ kind }) => kind === 'videoinput')) return ABSENT;
    const { state } = await navigator.permissions.query({ name: 'camera' });
    return toAnswer(state);
  } catch {
    // Some browsers do not tell before they are asked for the camera itself.
    return UNDETERMINED;
  }
}

async function requestCamera(): Promise<PermissionAnswer> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    for (const track of stream.getTracks()) track.stop();
    return GRANTED;
  } catch (error) {
    // Another program uses it. That is no refusal: whoever opens the camera says so.
    if (error instanceof DOMException && error.name === 'NotReadableError') return GRANTED;
    return readCamera();
  }
}

function toAnswer(state: NotificationPermission | PermissionState): PermissionAnswer {
  if (state === 'granted') return GRANTED;
  return state === 'denied' ? DENIED : UNDETERMINED;
}
