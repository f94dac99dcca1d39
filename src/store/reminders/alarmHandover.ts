import { addDays, nowTimeHHmm, todayIso } from '@/core/dates';
import type { ServerReminder } from '@/data/server/types';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { findFirstUnplannedAlarms } from '@/notifications/firstUnplannedAlarm';
import { buildRecurringAlarmTemplates } from '@/notifications/recurringTemplates';
import {
  ANDROID_MAX_PENDING_WINDOW,
  computeCareAlarms,
  computeReminderAlarms,
  computeReminderPlan,
  DEFAULT_REMINDER_HORIZON_MS,
} from '@/notifications/reminderPlan';
import type { ReminderAlarm, SlotNotificationRef } from '@/notifications/types';
import { inBackground } from '../inBackground';
import { extendSnapshotRollingSlots } from '../intakes/rollingSlots';
import type { StoreServices } from '../storeContext';
import { accessTokenOf, resolveStoreViewer, storeText } from '../storeHelpers';
import type { StoreGet } from '../storeState';

const MOST_SERVER_REMINDERS = 120;
const SERVER_REMINDER_LIFE_MS = 7_200_000;
/**
 * Up to Android 11 a dozing phone lets an app ring once in nine minutes, and one whose app was not used for days once an
 * hour. The reminders in between wait.
 */
const LONGEST_HELD_BACK_MS = 3_600_000;

/**
 * Hands the reminders over after every change of the family: the alarms and templates to the phone, the
 * intakes that are settled to the notifications that still ask for them, and the coming alarms to the server.
 */
export function createAlarmHandover(get: StoreGet, { notifications, server }: StoreServices) {
  /** What has rung for a medicine that is stopped since, or for a dose that is put off, must not go on asking. */
  let formerlyAsked: IntakeSlot[] = [];

  function handOver(snapshot: AppSnapshot): void {
    const currentUser = resolveStoreViewer({ ...get(), snapshot });
    // The phone goes on with the alarms that it has.
    if (!currentUser) return;
    const { careEvents, reminderSettings: settings } = snapshot;
    // The family gets the intakes of a new day when the app is opened. Who answers each alarm may not open it for weeks,
    // and the days that lack them would be silent.
    const { medications, intakeSlots } = extendSnapshotRollingSlots(snapshot).snapshot;
    const membersById = new Map(snapshot.members.map((member) => [member.id, member]));
    const planInput = {
      currentUser,
      membersById,
      medicationsById: new Map(medications.map((course) => [course.id, course])),
      intakeSlots,
      careEvents,
      settings,
      remindAgainAt: get().remindAgainAt,
      nowMillis: Date.now(),
      maxPending: ANDROID_MAX_PENDING_WINDOW,
    };
    const { alarms: doses, plannedThroughMillis } = computeReminderPlan({ ...planInput, careEvents: [] });
    const alarms = [...doses, ...computeCareAlarms(planInput)].sort(
      (a, b) => a.triggerAtMillis - b.triggerAtMillis,
    );
    const templates = buildRecurringAlarmTemplates({
      currentUser,
      membersById,
      medications,
      settings,
      todayDateIso: todayIso(),
      plannedThroughMillis,
    });
    const findFirstUnplanned = () => findFirstUnplannedAlarms(planInput, plannedThroughMillis);
    const findJustDue = () =>
      computeReminderAlarms({
        ...planInput,
        nowMillis: planInput.nowMillis - LONGEST_HELD_BACK_MS,
        horizonMs: LONGEST_HELD_BACK_MS,
      });
    inBackground(() =>
      notifications.syncScheduledAlarms(
        alarms,
        templates,
        plannedThroughMillis,
        findFirstUnplanned,
        findJustDue,
      ),
    );

    const asked = intakeSlots.filter(
      (slot) => planInput.medicationsById.get(slot.medicationId)?.status === 'ACTIVE' && isAskedFor(slot),
    );
    const askedIds = new Set(asked.map(({ id }) => id));
    const gone = formerlyAsked.filter(({ id }) => !askedIds.has(id));
    // Moved to a time that has passed, the dose is still due, and nothing else rings for it.
    const isStillDue = ({ medicationId, dateIso }: IntakeSlot) =>
      asked.some((slot) => slot.medicationId === medicationId && slot.dateIso === dateIso && hasCome(slot));
    formerlyAsked = [...asked, ...gone.filter(isStillDue)];
    const dropped = gone.filter((slot) => !isStillDue(slot));
    const settled = findSettledReminders(snapshot, todayIso(), dropped);
    if (settled.length > 0) inBackground(() => notifications.dismissNotificationsForResolvedSlots(settled));

    const accessToken = accessTokenOf(get());
    if (!accessToken) return;
    inBackground(() =>
      server.syncScheduledWebReminders(accessToken, {
        timezoneIana: Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC',
        privacyMasked: true,
        reminders: toServerReminders(alarms),
      }),
    );
  }

  return (snapshot: AppSnapshot): void => inBackground(async () => handOver(snapshot));
}

/** One that is put off asks again at its new time. */
function isAskedFor(slot: IntakeSlot): boolean {
  return isOpenSlot(slot) && (slot.status !== 'SNOOZED' || hasCome(slot));
}

function hasCome(slot: IntakeSlot): boolean {
  return `${slotDate(slot)} ${slotTime(slot)}` <= `${todayIso()} ${nowTimeHHmm()}`;
}

/** Notifications live for a day or two at most, so older intakes have none any more. */
export function findSettledReminders(
  { intakeSlots, careEvents }: AppSnapshot,
  today: string,
  dropped: readonly IntakeSlot[] = [],
): SlotNotificationRef[] {
  const recent = [today, addDays(today, -1)];
  const answered = intakeSlots.filter(({ status }) => status === 'TAKEN' || status === 'MISSED');
  const slots = [...answered, ...dropped].filter(({ dateIso }) => recent.includes(dateIso));
  const events = careEvents.filter(({ status, dateIso }) => status === 'DONE' && recent.includes(dateIso));
  return [
    ...slots.map(({ id, medicationId, dateIso, scheduledTimeIso }) => ({
      slotId: id,
      medicationId,
      dateIso,
      ...(scheduledTimeIso && { scheduledTime: scheduledTimeIso }),
    })),
    ...events.map(({ id, dateIso, timeIso }) => ({
      slotId: `care_${id}`,
      medicationId: id,
      dateIso,
      scheduledTime: timeIso,
    })),
  ];
}

/** The server reminds the user's browsers of the same week. It learns no medicine's and no member's name. */
export function toServerReminders(alarms: readonly ReminderAlarm[]): ServerReminder[] {
  const title = storeText('main.webPushDefaultTitle');
  const body = storeText('main.webPushDefaultBody');
  const endOfWeek = Date.now() + DEFAULT_REMINDER_HORIZON_MS;
  return alarms
    .filter((alarm) => !alarm.isPreReminder && !alarm.isRepeat && alarm.triggerAtMillis <= endOfWeek)
    .slice(0, MOST_SERVER_REMINDERS)
    .map((alarm) => ({
      dedupeKey: [
        alarm.medicationId,
        alarm.originDateIso || alarm.dateIso,
        alarm.originScheduledTime || alarm.scheduledTime,
        alarm.alarmKind,
      ].join('|'),
      slotId: alarm.slotId,
      courseId: alarm.medicationId,
      scheduledAtEpochMs: alarm.triggerAtMillis,
      expiresAtEpochMs: alarm.triggerAtMillis + SERVER_REMINDER_LIFE_MS,
      title,
      body,
      route: '/app/today',
    }));
}
