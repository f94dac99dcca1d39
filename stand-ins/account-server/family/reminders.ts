/*
 * Stores reminders between members of a family and selects those that a user gets to see. Sending
 * turns the member's name into an account id where there is one. Acknowledging and listing both
 * rely on `isFor`, so a user can acknowledge only what is meant for him.
 */
import type { FamilyReminder } from '@/data/server/types';
import { readText } from '@/data/wire/readJson';
import type { Context } from '../context';
import { randomId, type ServerData, type Space, spaceOf, type User } from '../data';
import type { Routes } from '../routing';

const SHOWN_MS = 7 * 86_400_000;

export function reminderRoutes({ data, signedIn }: Context): Routes {
  return {
    'POST /v1/family/reminders'(call) {
      const { user } = signedIn(call);
      const space = spaceOf(data, user);
      const targetMemberName = readText(call.body.targetMemberName, '');
      const id = randomId('reminder');
      data.reminders.push({
        id,
        spaceId: space.id,
        fromUserId: user.id,
        toUserId: accountOfMember(space, targetMemberName),
        targetMemberName,
        medicationName: readText(call.body.medicationName, ''),
        message: readText(call.body.message, ''),
        slotId: readText(call.body.slotId, ''),
        createdAtEpochMs: Date.now(),
        ackedAtEpochMs: null,
      });
      return { id };
    },

    'POST /v1/family/reminders/:id/ack'(call) {
      const { user } = signedIn(call);
      // `??=` keeps the first time of reading. A reminder to everybody has one such time, so the
      // first reader acknowledges it for all. An unknown id changes nothing and raises no error.
      for (const reminder of data.reminders)
        if (reminder.id === call.path.id && isFor(reminder, user)) reminder.ackedAtEpochMs ??= Date.now();
    },
  };
}

/** What others have reminded the user of, newest first. */
export function recentReminders({ reminders, users }: ServerData, user: User): FamilyReminder[] {
  // New reminders are appended, so reversing puts the newest first. `filter` has already made a
  // new array, and the stored order stays as it is.
  return reminders
    .filter((reminder) => isFor(reminder, user) && reminder.createdAtEpochMs > Date.now() - SHOWN_MS)
    .reverse()
    .map(({ spaceId, fromUserId, toUserId, ...reminder }) => {
      const sender = users.find(({ id }) => id === fromUserId);
      return { ...reminder, fromDisplayName: sender?.displayName || sender?.email.split('@')[0] || '' };
    });
}

function isFor({ spaceId, fromUserId, toUserId }: ServerData['reminders'][number], user: User): boolean {
  // The family is compared too, so a user who moves to another no longer sees reminders from the
  // former one.
  return spaceId === user.spaceId && (toUserId === null ? fromUserId !== user.id : toUserId === user.id);
}

/** Reminders name the member as the family calls him. */
function accountOfMember({ vault }: Space, name: string): string | null {
  const member = Object.values(vault.entities).find(
    ({ entityType, payload }) => entityType === 'family_member' && payload?.name === name,
  );
  // An unknown name, or a member without an account, gives null, and the reminder then goes to
  // everybody in the family but the sender.
  return readText(member?.payload?.accountUserId, '') || null;
}
