import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays } from '@/core/dates';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { CareEvent } from '@/domain/records/care';
import { createNotificationAdapter } from '@/notifications/notificationAdapter';
import { createScriptedDevice } from '@/notifications/testing/scriptedDevice';
import type { NotificationAdapter, ReminderAlarm, SlotNotificationRef } from '@/notifications/types';
import { aCourse, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { StoreActions } from '../storeState';
import { aSession } from '../testing/aSession';
import { dailyAt } from '../testing/createTestFamily';
import { createTestStore } from '../testing/createTestStore';
import { toServerReminders } from './alarmHandover';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const visit: CareEvent = {
  id: 'visit',
  type: 'DOCTOR_VISIT',
  title: 'Check-up',
  memberId: 'member_anna',
  responsibleId: 'member_anna',
  dateIso: FIRST_DAY,
  timeIso: '06:30',
  repeatDays: null,
  status: 'DONE',
  updatedAtEpochMs: 1,
};

it('hands the plan to the phone, clears settled notifications, and tells the server no names', async () => {
  const syncScheduledAlarms = vi.fn<NotificationAdapter['syncScheduledAlarms']>(async () => 1);
  const dismissNotificationsForResolvedSlots = vi.fn<
    NotificationAdapter['dismissNotificationsForResolvedSlots']
  >(async () => {});
  const syncScheduledWebReminders = vi.fn<KalvioApiClient['syncScheduledWebReminders']>(async () => ({
    ok: true,
    status: 204,
    data: null,
  }));
  const { store } = await createTestStore(
    aSnapshot({
      members: [aMember({ accountUserId: 'user_anna' })],
      medications: [aCourse()],
      careEvents: [visit],
      intakeSlots: [
        aSlot(),
        aSlot({ dateIso: addDays(FIRST_DAY, -1), status: 'TAKEN' }),
        aSlot({ dateIso: addDays(FIRST_DAY, -3), status: 'TAKEN' }),
      ],
    }),
    {
      state: { authMode: 'authenticated', session: aSession() },
      notifications: { syncScheduledAlarms, dismissNotificationsForResolvedSlots },
      server: { syncScheduledWebReminders },
    },
  );

  await store.getState().ensureRollingSlotsAndAlarms(1);

  const [alarms, templates, plannedThrough] = syncScheduledAlarms.mock.calls[0];
  expect(alarms[0]).toMatchObject({ scheduledTime: '08:00', medicationId: 'course_paracetamol' });
  expect(templates).toMatchObject([{ medicationId: 'course_paracetamol' }]);
  expect(plannedThrough).toBeGreaterThan(Date.now());
  expect(dismissNotificationsForResolvedSlots).toHaveBeenCalledWith([
    {
      slotId: 'slot_course_paracetamol_2025-03-02_0800',
      medicationId: 'course_paracetamol',
      dateIso: '2025-03-02',
      scheduledTime: '08:00',
    },
    { slotId: 'care_visit', medicationId: 'visit', dateIso: FIRST_DAY, scheduledTime: '06:30' },
  ]);
  const [, body] = syncScheduledWebReminders.mock.calls[0];
  expect(body).toMatchObject({ timezoneIana: 'Europe/Minsk', privacyMasked: true });
  expect(body.reminders[0]).toEqual({
    dedupeKey: `course_paracetamol|${FIRST_DAY}|08:00|primary`,
    slotId: `slot_course_paracetamol_${FIRST_DAY}_0800`,
    courseId: 'course_paracetamol',
    scheduledAtEpochMs: Date.parse(`${FIRST_DAY}T08:00`),
    expiresAtEpochMs: Date.parse(`${FIRST_DAY}T10:00`),
    title: 'Kalvio · Dose time',
    body: 'Time for your dose · Open Kalvio',
    route: '/app/today',
  });
});

it.each<[string, (actions: StoreActions) => Promise<unknown>]>([
  ['a medicine that is stopped', (actions) => actions.setCourseStatus(aCourse().id, 'COMPLETED')],
  ['a deleted one', (actions) => actions.deleteCourse(aCourse().id)],
  ['a dose of another time', (actions) => actions.updateCourse(aCourse({ schedule: dailyAt('19:00') }))],
  ['a dose that is put off', (actions) => actions.rescheduleSlot(aSlot().id, '20:00')],
])('what has rung for %s since is cleared from the tray', async (_case, change) => {
  const dismissNotificationsForResolvedSlots = vi.fn(async () => {});
  const { store } = await createTestStore(
    aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot({ status: 'DUE' })] }),
    { notifications: { dismissNotificationsForResolvedSlots } },
  );
  await store.getState().ensureRollingSlotsAndAlarms();
  expect(dismissNotificationsForResolvedSlots).not.toHaveBeenCalled();
  await change(store.getState());
  expect(dismissNotificationsForResolvedSlots).toHaveBeenCalledWith([
    expect.objectContaining({ slotId: aSlot().id }),
  ]);
});

it('a dose that is moved to a time gone by keeps its reminder until it is taken: no other comes', async () => {
  const dismissNotificationsForResolvedSlots = vi.fn(async (_slots: SlotNotificationRef[]) => {});
  const { store } = await createTestStore(
    aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot({ status: 'DUE' })] }),
    { notifications: { dismissNotificationsForResolvedSlots } },
  );
  vi.setSystemTime(new Date(`${FIRST_DAY}T08:15`));
  await store.getState().ensureRollingSlotsAndAlarms();
  await store.getState().updateCourse(aCourse({ schedule: dailyAt('07:30') }));
  expect(dismissNotificationsForResolvedSlots).not.toHaveBeenCalled();
  await store.getState().markSlotTaken(aSlot({ scheduledTimeIso: '07:30' }).id);
  const [dismissed = []] = dismissNotificationsForResolvedSlots.mock.lastCall ?? [];
  expect(dismissed.map(({ slotId }) => slotId)).toContain(aSlot().id);
});

it('tells the server of the first 120 alarms that are neither early nor repeated', () => {
  const alarm = (index: number, fields: Partial<ReminderAlarm>): ReminderAlarm => ({
    requestCode: index,
    slotId: `slot_${index}`,
    medicationId: 'course',
    memberId: 'member',
    dateIso: FIRST_DAY,
    alarmKind: 'primary',
    offsetMinutes: 0,
    triggerAtMillis: index,
    isRepeat: false,
    isSilent: false,
    sound: 'BELL',
    systemSoundUri: null,
    vibrationEnabled: true,
    privacyMasked: true,
    showFullScreenBanner: true,
    medicationName: 'Paracetamol',
    doseLabel: '',
    mealLabel: '',
    memberName: 'Anna',
    scheduledTime: '08:00',
    medicationForm: 'TABLET',
    title: '',
    body: '',
    ...fields,
  });
  const alarms = Array.from({ length: 170 }, (_, index) =>
    alarm(index, index < 20 ? { isPreReminder: true } : index < 40 ? { isRepeat: true } : {}),
  );
  const reminders = toServerReminders(alarms);
  expect(reminders).toHaveLength(120);
  expect([reminders[0].slotId, reminders[119].slotId]).toEqual(['slot_40', 'slot_159']);
  expect(JSON.stringify(reminders)).not.toMatch(/Paracetamol|Anna/);
});

it('leaves the phone its alarms where the family has no members', async () => {
  const syncScheduledAlarms = vi.fn(async () => 0);
  const { store } = await createTestStore(aSnapshot({ members: [] }), {
    notifications: { syncScheduledAlarms },
  });
  await store.getState().ensureRollingSlotsAndAlarms();
  expect(syncScheduledAlarms).not.toHaveBeenCalled();
});

type Store = Awaited<ReturnType<typeof createTestStore>>['store'];

it.each<[string, (store: Store, dateIso: string) => Promise<unknown>]>([
  [
    'answers an alarm',
    (store, dateIso) =>
      store.getState().markTakenAtAlarm({
        actionId: 'press',
        action: 'TAKE',
        slotId: aSlot({ dateIso }).id,
        medicationId: aCourse().id,
        dateIso,
        scheduledTime: '08:00',
        timestampMs: Date.now(),
      }),
  ],
  ['ticks off a visit', (store) => store.getState().toggleCareEventDone(visit.id)],
  ['puts off an announcement', (store) => store.getState().remindAgain('care_visit', Date.now() + 60_000)],
])('plans a whole week for who %s, though the app was not opened for long', async (_, act) => {
  let alarms: readonly ReminderAlarm[] = [];
  const { store } = await createTestStore(
    aSnapshot({ medications: [aCourse()], careEvents: [{ ...visit, status: 'SCHEDULED' }] }),
    {
      notifications: {
        async syncScheduledAlarms(plan) {
          alarms = plan;
          return plan.length;
        },
      },
    },
  );
  await store.getState().ensureRollingSlotsAndAlarms();
  const today = addDays(FIRST_DAY, 10);
  vi.setSystemTime(new Date(`${today}T08:15`));
  await act(store, today);
  const week = Array.from({ length: 7 }, (_, index) => addDays(today, index + 1));
  await vi.waitFor(() => expect([...new Set(alarms.map(({ dateIso }) => dateIso))]).toEqual(week));
});

it('reminds of the next monthly drops, though nobody opens the app until then', async () => {
  const { device, scheduled } = createScriptedDevice();
  const drops = { ...visit, timeIso: '10:00', repeatDays: 30, status: 'SCHEDULED' } as const;
  const { store } = await createTestStore(aSnapshot({ careEvents: [drops] }), {
    notifications: createNotificationAdapter(device),
  });
  await store.getState().toggleCareEventDone(drops.id);
  await vi.waitFor(() =>
    expect(scheduled.map(({ atMs }) => atMs)).toEqual([Date.parse(`${addDays(FIRST_DAY, 30)}T10:00`)]),
  );
});

it('leaves a reminder that a dozing phone holds back, for as long as its dose is open', async () => {
  const { device, scheduled, ring } = createScriptedDevice();
  const medications = ['08:00', '08:05', '08:06'].map((time) =>
    aCourse({ id: time, schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: [time] } }),
  );
  const { store } = await createTestStore(aSnapshot({ medications }), {
    notifications: createNotificationAdapter(device),
  });
  const { ensureRollingSlotsAndAlarms, markSlotTaken, skipSlot, updateReminderSettings } = store.getState();
  const waiting = () => scheduled.filter(({ atMs = 0 }) => atMs <= Date.now()).map(({ data }) => data.slotId);
  const slotIds = ['0800', '0805', '0806'].map(
    (time, index) => `slot_${medications[index].id}_${FIRST_DAY}_${time}`,
  );

  await ensureRollingSlotsAndAlarms();
  await vi.waitFor(() => expect(scheduled.length).toBeGreaterThan(40));
  vi.setSystemTime(new Date(`${FIRST_DAY}T08:00`));
  ring();
  vi.setSystemTime(new Date(`${FIRST_DAY}T08:07`));
  expect(waiting()).toEqual(slotIds.slice(1));
  await markSlotTaken(slotIds[0]);
  await skipSlot(slotIds[1], 'OTHER');
  await vi.waitFor(() => expect(waiting()).toEqual(slotIds.slice(2)));
  await updateReminderSettings({ enabled: false });
  await vi.waitFor(() => expect(waiting()).toEqual([]));
});
