import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { IntakeSlot } from '@/domain/records/course';
import { appState } from '@/platform/appState';
import type { StoreData } from '@/store/storeState';
import { aCourse, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createDueReminders } from './dueReminders';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const AS_NEEDED = { kind: 'PRN', maxPerDay: 4, minIntervalHours: 6 } as const;
const at = (time: string) => vi.setSystemTime(new Date(`${FIRST_DAY}T${time}`));

async function setUp(family: Parameters<typeof aSnapshot>[0] = {}) {
  const snapshot = aSnapshot({
    members: [aMember()],
    medications: [aCourse()],
    intakeSlots: [aSlot()],
    ...family,
  });
  const recordReceivedNotification = vi.fn<() => Promise<void>>().mockResolvedValue();
  const { store, services } = await createTestServices(snapshot);
  store.setState({ recordReceivedNotification });
  const previewSound = vi.spyOn(services.notifications, 'previewSound');
  const banner = (): StoreData['liveIntakeBanner'] => store.getState().liveIntakeBanner;
  return { ...createDueReminders(services), store, banner, recordReceivedNotification, previewSound };
}

describe('the check while the app is open', () => {
  it('shows an intake in its own minute, from the 12th second on, and once', async () => {
    const { checkDueForeground, store, banner, recordReceivedNotification, previewSound } = await setUp();
    for (const early of ['07:59:30', '08:00:05']) {
      at(early);
      checkDueForeground();
      expect(banner()).toBeNull();
    }
    at('08:00:17');
    checkDueForeground();
    expect(banner()).toMatchObject({ slotId: aSlot().id, memberName: 'Anna', scheduledTime: '08:00' });
    expect(previewSound).toHaveBeenCalledOnce();
    expect(recordReceivedNotification.mock.calls).toMatchObject([[{ route: `/intake/${aSlot().id}` }]]);

    store.getState().setLiveIntakeBanner(null);
    at('08:00:32');
    checkDueForeground();
    expect(banner()).toBeNull();
  });

  const moved: Partial<IntakeSlot> = { oneTimeOverrideTimeIso: '09:15', status: 'SNOOZED' };
  it.each([
    ['a moved intake at its new time', '09:15:20', { intakeSlots: [aSlot(moved)] }, true],
    ['a moved intake at its planned time', '08:00:20', { intakeSlots: [aSlot(moved)] }, false],
    ['a taken intake', '08:00:20', { intakeSlots: [aSlot({ status: 'TAKEN' })] }, false],
    ['a paused course', '08:00:20', { medications: [aCourse({ status: 'PAUSED' })] }, false],
    ['an archived member', '08:00:20', { members: [aMember({ isArchived: true })] }, false],
    [
      'the intake of a member with a device of her own',
      '08:00:20',
      {
        members: [aMember({ isCurrentUser: false }), aMember({ id: 'm2', isCurrentUser: true })],
      },
      false,
    ],
  ])('%s', async (_case, time, family, isShown) => {
    const { checkDueForeground, banner } = await setUp(family);
    at(time);
    checkDueForeground();
    expect(banner() !== null).toBe(isShown);
  });
});

it.each<[string, (reminders: Awaited<ReturnType<typeof setUp>>) => void]>([
  [
    'the alarm module',
    ({ handleDueEvent }) => handleDueEvent({ slotId: aSlot().id, scheduledTime: '08:00' }),
  ],
  ['the clock', ({ checkDueForeground }) => checkDueForeground()],
])(
  '%s asks no longer for a dose once it is heard that another phone has marked it',
  async (_road, comeDue) => {
    const reminders = await setUp();
    const { store, banner } = reminders;
    const heard = vi.fn(async () => {
      await Promise.resolve();
      await store.getState().markSlotTaken(aSlot().id);
    });
    store.setState({ syncNow: heard });
    at('08:00:17');
    comeDue(reminders);
    reminders.checkDueForeground();
    expect(banner()).not.toBeNull();
    await vi.waitFor(() => expect(banner()).toBeNull());
    expect(heard).toHaveBeenCalledOnce();
  },
);

it('an app that lies open goes on listening, each minute, until the dose is marked', async () => {
  const { store, checkDueForeground } = await setUp();
  const syncNow = vi.fn(async () => {});
  store.setState({ syncNow });
  for (const time of ['07:59:17', '08:00:17', '08:00:32', '08:14:17', '08:14:32']) {
    at(time);
    checkDueForeground();
  }
  expect(syncNow).toHaveBeenCalledTimes(2);
  await store.getState().markSlotTaken(aSlot().id);
  at('08:30:17');
  checkDueForeground();
  expect(syncNow).toHaveBeenCalledTimes(2);
});

it.each([
  [
    'is taken as needed',
    '2025-03-03T11:00:17',
    { medications: [aCourse({ schedule: AS_NEEDED })], intakeSlots: [] },
  ],
  ['was due before midnight', '2025-03-04T00:20:17', { intakeSlots: [aSlot({ scheduledTimeIso: '23:30' })] }],
])('an app that lies open hears of others who give what %s', async (_case, now, family) => {
  const { store, checkDueForeground } = await setUp(family);
  const syncNow = vi.fn(async () => {});
  store.setState({ syncNow });
  vi.setSystemTime(new Date(now));
  checkDueForeground();
  expect(syncNow).toHaveBeenCalledOnce();
});

it('who has to sign in again is reminded of each dose, and not of that as well', async () => {
  const { store, checkDueForeground, handleDueEvent, banner } = await setUp();
  const syncNow = vi.fn();
  store.setState({ syncStatus: 'auth_expired', syncNow });
  at('08:00:17');
  checkDueForeground();
  handleDueEvent({ slotId: aSlot().id, scheduledTime: '08:00' });
  expect(banner()).not.toBeNull();
  expect(syncNow).not.toHaveBeenCalled();
});

describe('a due event of the alarm module', () => {
  const event = { slotId: aSlot().id, medicationName: 'Paracetamol', scheduledTime: '08:00' };

  it('shows the banner in place of another one, and keeps the check from showing it again', async () => {
    const { handleDueEvent, checkDueForeground, store, banner } = await setUp();
    at('08:00:01');
    handleDueEvent({ ...event, slotId: 'other' });
    handleDueEvent({ ...event, isRepeat: true });
    expect(banner()).toMatchObject({ slotId: event.slotId, isRepeat: true, isTest: false });
    store.getState().setLiveIntakeBanner(null);
    at('08:00:20');
    checkDueForeground();
    expect(banner()).toBeNull();
  });

  it('only writes into the inbox when the app is not seen or the banner not wanted', async () => {
    const { handleDueEvent, banner, recordReceivedNotification } = await setUp();
    handleDueEvent({ slotId: 'care_e1', medicationName: 'Vaccination', showFullScreenBanner: false });
    vi.spyOn(appState, 'current').mockReturnValue('background');
    handleDueEvent({ ...event, memberName: 'Anna' });
    expect(banner()).toBeNull();
    expect(recordReceivedNotification.mock.calls).toMatchObject([
      [{ title: 'Care event: Vaccination', body: 'Kalvio reminder', careEventId: 'e1' }],
      [{ title: 'Time to take: Paracetamol', body: 'Anna · at 08:00', slotId: event.slotId }],
    ]);
  });

  it('of a test leaves no trace in the inbox', async () => {
    const { handleDueEvent, banner, recordReceivedNotification } = await setUp();
    handleDueEvent({ ...event, slotId: 'test_preview_slot' });
    expect(banner()?.isTest).toBe(true);
    expect(recordReceivedNotification).not.toHaveBeenCalled();
  });
});

describe('three medicines at 08:00', () => {
  const names = ['Aspirin', 'Bisoprolol', 'Cetirizine'];
  const intakeSlots = names.map((name) => aSlot({ medicationId: name }));
  const family = { intakeSlots, medications: names.map((name) => aCourse({ id: name, name })) };
  type Reminders = Awaited<ReturnType<typeof setUp>>;

  const ring = ({ handleDueEvent }: Reminders) => {
    for (const { id, medicationId } of intakeSlots) {
      handleDueEvent({ slotId: id, medicationName: medicationId, scheduledTime: '08:00' });
    }
  };

  it.each([
    ['the alarm module rings', ring],
    ['the app looks at the clock', ({ checkDueForeground }: Reminders) => checkDueForeground()],
  ])('are each asked for once when %s, however late they are answered', async (_case, comeDue) => {
    const reminders = await setUp(family);
    const { store, banner } = reminders;
    at('08:00:15');
    comeDue(reminders);
    reminders.checkDueForeground();

    at('08:07:00');
    const asked = names.map(() => {
      const name = banner()?.medicationName;
      store.getState().setLiveIntakeBanner(null);
      return name;
    });
    expect(asked.sort()).toEqual(names);
    expect(banner()).toBeNull();
  });

  it('leave out one that was taken while it waited, also when its alarm comes again', async () => {
    const reminders = await setUp(family);
    const { store, banner } = reminders;
    at('08:00:01');
    ring(reminders);
    await store.getState().markSlotTaken(intakeSlots[0].id);
    ring(reminders);
    store.getState().setLiveIntakeBanner(null);
    expect(banner()?.medicationName).toBe('Bisoprolol');
    store.getState().setLiveIntakeBanner(null);
    expect(banner()).toBeNull();
  });
});

it.each<[string, (reminders: Awaited<ReturnType<typeof setUp>>, slot: IntakeSlot) => void]>([
  [
    'the alarm module',
    ({ handleDueEvent }, { id, scheduledTimeIso }) =>
      handleDueEvent({ slotId: id, scheduledTime: scheduledTimeIso ?? '' }),
  ],
  ['the clock', ({ checkDueForeground }) => checkDueForeground()],
])(
  'who answers %s in the evening is not asked for the doses of the whole day one after the other',
  async (_road, comeDue) => {
    const doses = ['08:00', '14:00', '20:00'].map((scheduledTimeIso) => aSlot({ scheduledTimeIso }));
    const reminders = await setUp({ intakeSlots: doses });
    for (const dose of doses) {
      at(`${dose.scheduledTimeIso}:15`);
      comeDue(reminders, dose);
    }
    const { store, banner } = reminders;
    expect(banner()?.scheduledTime).toBe('20:00');
    await store.getState().markSlotTaken(doses[2].id);
    expect(banner()).toBeNull();
  },
);
