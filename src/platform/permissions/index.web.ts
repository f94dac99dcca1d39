import type { PermissionAnswer, Permissions } from './types';

const GRANTED: PermissionAnswer = { granted: true, status: 'granted', canAskAgain: true };

function toAnswer(state: string): PermissionAnswer {
  if (state === 'granted') return GRANTED;
  return state === 'denied'
    ? { granted: false, status: 'denied', canAskAgain: false }
    : { granted: false, status: 'undetermined', canAskAgain: true };
}

async function readCamera(): Promise<PermissionAnswer> {
  if (typeof navigator === 'undefined' || !navigator.mediaDevices) return toAnswer('denied');
  const { state } = await navigator.permissions.query({ name: 'camera' });
  return toAnswer(state);
}

async function requestCamera(): Promise<PermissionAnswer> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    for (const track of stream.getTracks()) track.stop();
    return GRANTED;
  } catch {
    return readCamera();
  }
}

export const permissions: Permissions = {
  async read(name) {
    if (name === 'camera') return readCamera();
    if (name === 'notifications')
      return toAnswer(typeof Notification === 'undefined' ? 'denied' : Notification.permission);
    return GRANTED;
  },
  async request(name) {
    if (name === 'camera') return requestCamera();
    if (name === 'notifications' && typeof Notification !== 'undefined') {
      return toAnswer(await Notification.requestPermission());
    }
    return permissions.read(name);
  },
};
