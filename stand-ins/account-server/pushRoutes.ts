/*
 * Keeps each user's push devices and web reminders on his own record, and answers as a server
 * without a configured push service. A device is known by its token, which both registering and
 * removing go by.
 */
import type { PushRegistrationBody } from '@/data/server/types';
import { readFields } from '@/data/wire/readJson';
import type { Context } from './context';
import type { Routes } from './routing';

/** Remembers the phones. There is no push service, so nothing reaches them. */
export function pushRoutes({ signedIn }: Context): Routes {
  return {
    'POST /v1/push/register'(call) {
      const { user } = signedIn(call);
      const device = readFields<PushRegistrationBody>(call.body);
      // The old entry goes before the new one is added, so a phone that registers twice counts
      // once, with its latest details.
      user.pushDevices = [...user.pushDevices.filter(({ token }) => token !== device.token), device];
      return { registered: true };
    },
    'DELETE /v1/push/register'(call) {
      const { user } = signedIn(call);
      user.pushDevices = user.pushDevices.filter(({ token }) => token !== call.body.token);
    },
    'POST /v1/push/test'(call) {
      const { user } = signedIn(call);
      return {
        fcmConfigured: false,
        fcmSent: 0,
        fcmFailed: 0,
        fcmPruned: 0,
        deviceTokenCount: user.pushDevices.length,
      };
    },
    'PUT /v1/push/web/reminders/sync'(call) {
      const { user } = signedIn(call);
      const { reminders } = call.body;
      // Each call replaces the whole list; anything but an array empties it.
      user.webReminders = Array.isArray(reminders) ? reminders : [];
    },
  };
}
