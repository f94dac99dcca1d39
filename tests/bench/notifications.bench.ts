import { localDateTimeToEpochMs } from '@/core/dates';
import type { IntakeSlot } from '@/domain/records/course';
import { buildNotificationInboxFeed } from '@/notifications/inboxFeed';
import { ANDROID_MAX_PENDING_WINDOW, computeReminderPlan } from '@/notifications/reminderPlan';
import { createLargeFamily, LARGE_FAMILY_NOW } from '../fixtures/largeFamily';
import { bench } from './measure';

const TODAY = '2025-07-01';
const family = createLargeFamily({ todayIso: TODAY });

function planOf(intakeSlots: readonly IntakeSlot[]) {
  return () =>
    computeReminderPlan({
      currentUser: family.members[0],
      membersById: new Map(family.members.map((member) => [member.id, member])),
      medicationsById: new Map(family.medications.map((course) => [course.id, course])),
      intakeSlots,
      careEvents: family.careEvents,
      settings: family.reminderSettings,
      nowMillis: localDateTimeToEpochMs(TODAY, LARGE_FAMILY_NOW),
      maxPending: ANDROID_MAX_PENDING_WINDOW,
    });
}

bench('notifications', [
  { name: 'the reminder plan', prepare: () => planOf(family.intakeSlots) },
  {
    name: 'the reminder plan, where nobody ever marks an intake',
    prepare: () =>
      planOf(family.intakeSlots.map((slot) => (slot.status === 'TAKEN' ? { ...slot, status: 'DUE' } : slot))),
  },
  {
    name: 'the notification inbox',
    prepare: () => () =>
      buildNotificationInboxFeed({
        logEntries: [],
        readIds: [],
        familyReminders: [],
        snapshot: family,
        currentUser: family.members[0],
        syncStatus: 'synced',
        todayIsoStr: TODAY,
        nowTimeHHmmStr: LARGE_FAMILY_NOW,
      }),
  },
]);
