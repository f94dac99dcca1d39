import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays, localDateTimeToEpochMs, nowTimeHHmm } from '@/core/dates';
import { slotTime } from '@/domain/intakes/slotMoment';
import { DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import { aCareEvent } from '@/notifications/testing/planFor';
import type { NotificationAdapter, ReminderAlarm } from '@/notifications/types';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createPendingActions } from './pendingActions';

const AN_HOUR_AHEAD = { preReminderEnabled: true, preReminderMinutes: 60 };
const ONLY_AHEAD = { preReminderEnabled: false, advanceMinutes: 60 };

const intake = aSlot({ scheduledTimeIso: '14:00' });
const visit = aCareEvent({ timeIso: '14:00', updatedAtEpochMs: 1 });

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

async function openPhone(settings: Partial<typeof DEFAULT_REMINDER_SETTINGS>) {
  let alarms: readonly ReminderAlarm[] = [];
  const syncScheduledAlarms: NotificationAdapter['syncScheduledAlarms'] = async (plan) => {
    alarms = plan;
    return plan.length;
  };
  const family = aSnapshot({
    medications: [aCourse()],
    intakeSlots: [intake],
    careEvents: [visit],
    reminderSettings: { ...DEFAULT_REMINDER_SETTINGS, repeatAfterMinutes: 0, ...settings },
  });
  const { store, services } = await createTestServices(family, {
    notifications: { syncScheduledAlarms },
  });
  return {
    store,
    press: (slotId: string, newTimeHHmm: string, pressedAt = nowTimeHHmm()) =>
      createPendingActions(services).handleNativeIntakeAction({
        actionId: pressedAt,
        action: 'SNOOZE',
        slotId,
        timestampMs: localDateTimeToEpochMs(FIRST_DAY, pressedAt),
        newTimeHHmm,
        newDateIso: FIRST_DAY,
      }),
    timesOf() {
      const { intakeSlots, careEvents } = store.getState().snapshot;
      return { intake: slotTime(intakeSlots[0]), visit: careEvents[0].timeIso };
    },
    /** "13:15 45 min": when it rings, and how far ahead it says that the time is. */
    ringsOf: (slotId: string) =>
      alarms
        .filter((alarm) => alarm.slotId === slotId)
        .map(({ triggerAtMillis, title }) =>
          [nowTimeHHmm(triggerAtMillis), ...(title.match(/\d+ min/) ?? [])].join(' '),
        ),
  };
}

it.each([
  ['13:00', '13:15', AN_HOUR_AHEAD, '14:00', ['13:15 45 min', '14:00']],
  ['13:00', '13:15', ONLY_AHEAD, '14:00', ['13:15 45 min']],
  ['13:50', '14:05', AN_HOUR_AHEAD, '14:00', ['14:00']],
  ['13:50', '14:05', ONLY_AHEAD, '14:00', ['14:00']],
  ['14:02', '14:17', AN_HOUR_AHEAD, '14:17', ['14:17']],
])('a visit at 14:00, snoozed at %s until %s', async (pressedAt, until, settings, timeIso, rings) => {
  vi.setSystemTime(new Date(`${FIRST_DAY}T${pressedAt}`));
  const { press, timesOf, ringsOf } = await openPhone(settings);
  await press(`care_${visit.id}`, until);
  expect(timesOf()).toEqual({ intake: '14:00', visit: timeIso });
  expect(ringsOf(`care_${visit.id}`)).toEqual(rings);
});

it.each([
  ['13:00', '13:15', AN_HOUR_AHEAD, '14:00', ['13:15 45 min', '14:00']],
  ['13:50', '14:05', ONLY_AHEAD, '14:05', ['14:05']],
  ['14:02', '14:17', AN_HOUR_AHEAD, '14:17', ['14:17']],
])('an intake at 14:00, snoozed at %s until %s', async (pressedAt, until, settings, time, rings) => {
  vi.setSystemTime(new Date(`${FIRST_DAY}T${pressedAt}`));
  const { press, timesOf, ringsOf } = await openPhone(settings);
  await press(intake.id, until);
  expect(timesOf()).toEqual({ intake: time, visit: '14:00' });
  expect(ringsOf(intake.id)).toEqual(rings);
});

it('a snooze heard of later reminds at once of a visit still to come, and moves none that somebody has moved since', async () => {
  vi.setSystemTime(new Date(`${FIRST_DAY}T13:40`));
  const { press, timesOf, ringsOf, store } = await openPhone(ONLY_AHEAD);
  await press(`care_${visit.id}`, '13:15', '13:00');
  expect(ringsOf(`care_${visit.id}`)).toEqual(['13:40 20 min']);

  await store.getState().updateCareEvent({ ...visit, timeIso: '13:20' });
  await press(`care_${visit.id}`, '13:45', '13:30');
  expect(timesOf().visit).toBe('13:20');
});

it('a visit that is put off, and then moved to another day, is announced on that day only', async () => {
  vi.setSystemTime(new Date(`${FIRST_DAY}T13:00`));
  const { press, ringsOf, store } = await openPhone(AN_HOUR_AHEAD);
  await press(`care_${visit.id}`, '13:15');
  await store.getState().updateCareEvent({ ...visit, dateIso: addDays(FIRST_DAY, 1) });
  expect(ringsOf(`care_${visit.id}`)).toEqual(['13:00 60 min', '14:00']);
});
