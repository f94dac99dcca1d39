import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { deterministicSlotId } from '@/domain/schedule/slots';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { TestDevice } from '../testing/createTestDevices';
import {
  addStockedCourse,
  courseOn,
  createTestFamily,
  dailyAt,
  editCourse,
  settle,
  slotsOn,
  stockOn,
  UNITS_AT_FIRST,
} from '../testing/createTestFamily';

/* Two people act on one thing, and neither has heard of the other. */

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const aMinuteLater = () => vi.setSystemTime(Date.now() + 60_000);
const daysLater = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000);

type Act = (device: TestDevice, courseId: string) => Promise<unknown> | undefined;

const morningOf = (courseId: string) => deterministicSlotId(courseId, todayIso(), '08:00');
const ACTS = {
  takes: (device, id) => device.state().markSlotTaken(morningOf(id)),
  undoes: (device, id) => device.state().undoSlotTaken(morningOf(id)),
  skips: (device, id) => device.state().skipSlot(morningOf(id), 'FORGOT'),
  snoozes: (device, id) => device.state().rescheduleSlot(morningOf(id), '08:30'),
  retimes: (device, id) => editCourse(device, id, { schedule: dailyAt('09:00') }),
  pauses: (device, id) => device.state().setCourseStatus(id, 'PAUSED'),
  hides: (device, id) => device.state().setCourseVisibility(id, 'PRIVATE'),
  shows: (device, id) => device.state().setCourseVisibility(id, 'SHARED'),
} satisfies Record<string, Act>;

async function perform(device: TestDevice, courseId: string, acts: readonly (keyof typeof ACTS)[]) {
  for (const act of acts) {
    aMinuteLater();
    await ACTS[act](device, courseId);
    await device.synchronise();
  }
}

function dayOn(device: TestDevice, courseId: string, dateIso = todayIso()): string[] {
  return slotsOn(device, courseId)
    .filter((slot) => slot.dateIso === dateIso)
    .map(({ scheduledTimeIso, status }) => `${scheduledTimeIso} ${status.replace(/DUE|UPCOMING/, 'open')}`)
    .sort();
}

it('a dose that was put off, and taken on the other phone, is not asked for again after an edit of its time', async () => {
  const { anna, ben, childId } = await createTestFamily();
  const courseId = await addStockedCourse(anna, { memberId: childId });
  vi.setSystemTime(new Date(`${FIRST_DAY}T08:05`));
  await anna.state().rescheduleSlot(morningOf(courseId), '10:00');
  await settle(anna, ben);
  ben.network.state = 'is away';
  await editCourse(anna, courseId, { schedule: dailyAt('07:30') });
  vi.setSystemTime(new Date(`${FIRST_DAY}T10:00`));
  await ben.state().markSlotTaken(morningOf(courseId));
  await settle(ben, anna);
  for (const device of [anna, ben]) expect(dayOn(device, courseId)).toEqual(['08:00 TAKEN']);
});

it('the next eye drops can be put off after the first ones, already given, were dropped from the course', async () => {
  const { anna, ben, childId } = await createTestFamily();
  const schedule = dailyAt('08:00', '10:00', '14:00');
  const courseId = await addStockedCourse(anna, { memberId: childId, schedule });
  await perform(anna, courseId, ['takes']);
  await editCourse(anna, courseId, { schedule: dailyAt('10:00', '14:00') });
  vi.setSystemTime(new Date(`${FIRST_DAY}T10:01`));
  await anna.state().rescheduleSlot(deterministicSlotId(courseId, FIRST_DAY, '10:00'), '10:11');
  await settle(anna, ben);
  for (const device of [anna, ben])
    expect(dayOn(device, courseId)).toEqual(['08:00 TAKEN', '10:00 SNOOZED', '14:00 open']);
});

it.each([
  ['', ['08:00', '13:00']],
  [', also after an edit that the one who takes the first has not heard of', ['09:00', '13:00']],
])('two doses that were put off to the same minute are two doses%s', async (_, times) => {
  const { anna, ben, childId } = await createTestFamily();
  const schedule = dailyAt('08:00', '13:00');
  const courseId = await addStockedCourse(anna, { memberId: childId, schedule });
  vi.setSystemTime(new Date(`${FIRST_DAY}T13:05`));
  for (const { id } of slotsOn(anna, courseId).filter(({ dateIso }) => dateIso === FIRST_DAY))
    await anna.state().rescheduleSlot(id, '13:35');
  await settle(anna, ben);
  ben.network.state = 'is away';
  await editCourse(anna, courseId, { schedule: dailyAt(...times) });
  vi.setSystemTime(new Date(`${FIRST_DAY}T13:35`));
  await ben.state().markSlotTaken(morningOf(courseId));
  await settle(ben, anna);
  for (const device of [anna, ben]) expect(dayOn(device, courseId)).toEqual(['08:00 TAKEN', '13:00 SNOOZED']);
});

it('a medicine that runs low under both is on the shopping list once, and again the next time', async () => {
  const { anna, ben, childId } = await createTestFamily();
  await anna.state().updateFamilySettings({ autoAddLowStockToShopping: true });
  const courseId = await addStockedCourse(
    anna,
    { memberId: childId, schedule: dailyAt('08:00', '09:00') },
    4,
  );
  await settle(anna, ben);
  const take = (device: TestDevice, time: string) =>
    device.state().markSlotTaken(deterministicSlotId(courseId, todayIso(), time));
  ben.network.state = 'is away';
  await take(anna, '08:00');
  await take(ben, '09:00');
  await settle(ben, anna);
  for (const count of [1, 2]) {
    const items = anna.state().snapshot.shoppingItems;
    expect(items).toHaveLength(count);
    expect(ben.state().snapshot.shoppingItems).toEqual(items);
    await anna.state().transferShoppingToCabinet(items[count - 1].id);
    const [medicine] = anna.state().snapshot.cabinetMedicines;
    await anna.state().upsertCabinetMedicine({ ...medicine, batches: [], remainingUnits: 4 });
    daysLater(1);
    await take(anna, '08:00');
    await settle(anna, ben);
  }
});

it('a pack that one of them moves into the cabinet counts, though the other has just given a dose', async () => {
  const { anna, ben, childId } = await createTestFamily();
  const courseId = await addStockedCourse(anna, { memberId: childId });
  const { cabinetMedicineId } = courseOn(anna, courseId) ?? {};
  await anna.state().addShoppingItem({
    cabinetMedicineId,
    name: 'Paracetamol',
    form: 'TABLET',
    packSize: 30,
    packCount: 1,
    memberIds: [],
    reason: 'MANUAL',
    isPurchased: true,
    isTransferred: false,
  });
  await settle(anna, ben);
  await perform(anna, courseId, ['takes']);
  await ben.state().transferShoppingToCabinet(ben.state().snapshot.shoppingItems[0].id);
  await settle(ben, anna);
  const units = UNITS_AT_FIRST + 30;
  for (const device of [anna, ben]) expect(stockOn(device, courseId)).toEqual([units, units]);
});

it('the monthly drops that both tick off are due once next month, as the one who moved them said', async () => {
  const { anna, ben, childId, benId } = await createTestFamily();
  const eventId = await anna.state().addCareEvent({
    type: 'DEWORMING',
    title: 'Drops',
    memberId: childId,
    responsibleId: benId,
    dateIso: FIRST_DAY,
    timeIso: '08:00',
    repeatDays: 30,
    status: 'SCHEDULED',
  });
  await settle(anna, ben);
  ben.network.state = 'is away';
  await anna.state().toggleCareEventDone(eventId);
  const [, next] = anna.state().snapshot.careEvents;
  await anna.state().updateCareEvent({ ...next, timeIso: '19:00' });
  aMinuteLater();
  await ben.state().toggleCareEventDone(eventId);
  await settle(ben, anna);
  for (const device of [anna, ben]) {
    expect(device.state().snapshot.careEvents).toMatchObject([{ status: 'DONE' }, { timeIso: '19:00' }]);
    // Done next month, the series goes on.
    await device.state().toggleCareEventDone(next.id);
  }
  await settle(ben, anna);
  expect(anna.state().snapshot.careEvents).toHaveLength(3);
});

/** The child takes a tablet at 08:00. Both parents know it, and are offline from now on. */
async function startApart(units?: number) {
  const family = await createTestFamily();
  const { anna, ben, childId } = family;
  const courseId = await addStockedCourse(anna, { memberId: childId }, units);
  await settle(anna, ben);
  anna.network.state = 'is away';
  ben.network.state = 'is away';
  return { ...family, courseId };
}

describe.each(['Anna', 'Ben'])("the child's dose, when %s is the first to be online again", (first) => {
  it.each([
    [['takes'], ['snoozes'], '08:00 TAKEN', 99],
    [['takes'], ['skips'], '08:00 TAKEN', 99],
    [['takes'], ['takes'], '08:00 TAKEN', 99],
    [['takes'], ['pauses'], '08:00 TAKEN', 99],
    [['takes'], ['retimes'], '08:00 TAKEN', 99],
    [['retimes'], ['takes'], '08:00 TAKEN', 99],
    [['retimes'], ['snoozes'], '09:00 open', 100],
    [['skips'], ['pauses'], '08:00 MISSED', 100],
    [['takes', 'undoes'], ['takes'], '08:00 TAKEN', 99],
    [['takes', 'undoes'], ['takes', 'undoes'], '08:00 open', 100],
    [['takes', 'retimes', 'undoes'], [], '09:00 open', 100],
  ] as const)('Anna %j, then Ben %j: %s', async (byAnna, byBen, intake, units) => {
    const { anna, ben, courseId } = await startApart();
    await perform(anna, courseId, byAnna);
    await perform(ben, courseId, byBen);
    await (first === 'Anna' ? settle(anna, ben) : settle(ben, anna));
    for (const device of [anna, ben]) {
      expect(dayOn(device, courseId)).toEqual([intake]);
      expect(stockOn(device, courseId)).toEqual([units, units]);
    }
  });
});

describe('an intake that both have marked', () => {
  it.each([
    ['when the answer to the second mark is lost', 100, 'loses answers'],
    ['when it was the last tablet', 1, 'works'],
  ] as const)('is deducted once %s', async (_case, units, network) => {
    const { anna, ben, courseId } = await startApart(units);
    await perform(anna, courseId, ['takes']);
    await settle(anna);
    ben.network.state = network;
    await perform(ben, courseId, ['takes']);
    await ben.restart();
    await settle(ben, anna);
    expect([...stockOn(anna, courseId), ...stockOn(ben, courseId)]).toEqual(Array(4).fill(units - 1));
  });

  it('stays taken when the second takes his answer back, and is open once he has heard whose mark it is', async () => {
    const { anna, ben, courseId } = await startApart();
    await perform(anna, courseId, ['takes']);
    await settle(anna);
    ben.network.state = 'works';
    await perform(ben, courseId, ['takes', 'undoes']);
    expect(ben.state().toastMessage).toBe('Logged by: anna');
    await settle(ben, anna);
    expect([dayOn(anna, courseId), stockOn(ben, courseId)]).toEqual([['08:00 TAKEN'], [99, 99]]);
    await perform(ben, courseId, ['undoes']);
    expect(dayOn(ben, courseId)).toEqual(['08:00 open']);
  });

  it('gives its units back once when both take it back, also where a clock is behind', async () => {
    const { anna, ben, courseId } = await startApart();
    await perform(anna, courseId, ['takes']);
    await settle(anna, ben);
    vi.setSystemTime(Date.now() - 600_000);
    await perform(ben, courseId, ['undoes']);
    await perform(anna, courseId, ['undoes']);
    await settle(anna, ben);
    expect([dayOn(anna, courseId), stockOn(ben, courseId)]).toEqual([['08:00 open'], [100, 100]]);
  });
});

describe('a phone that was not opened for days plans by the old course', () => {
  it.each([
    [3, { schedule: dailyAt('09:00') }, ['09:00 open']],
    [10, { schedule: dailyAt('09:00') }, ['09:00 open']],
    [3, { endDateIso: addDays(FIRST_DAY, 2) }, []],
  ])('for %i days, and drops that when it hears of %j', async (days, edit, intakes) => {
    const { anna, ben, courseId } = await startApart();
    await editCourse(anna, courseId, edit);
    await settle(anna);
    daysLater(days);
    await ben.restart();
    await ben.state().updateReminderSettings({ advanceMinutes: 5 });
    await settle(ben, anna);
    for (const device of [anna, ben]) {
      for (const ahead of [0, 5, 7])
        expect(dayOn(device, courseId, addDays(todayIso(), ahead))).toEqual(intakes);
    }
  });
});

it('an edit saved while a pull awaits its answer keeps its times', async () => {
  const { anna, ben, courseId } = await startApart();
  await ben.state().updateReminderSettings({ advanceMinutes: 5 });
  await perform(ben, courseId, ['snoozes']);
  await settle(ben, anna);
  await ben.state().skipSlot(deterministicSlotId(courseId, addDays(FIRST_DAY, 7), '08:00'), 'FORGOT');
  await ben.synchronise();
  await Promise.all([anna.state().syncNow(), ACTS.retimes(anna, courseId)]);
  await settle(anna, ben);
  for (const device of [anna, ben]) {
    expect([dayOn(device, courseId), dayOn(device, courseId, addDays(FIRST_DAY, 1))]).toEqual([
      ['09:00 open'],
      ['09:00 open'],
    ]);
  }
});

it('a skipped evening dose stays skipped when the other phone gives up the morning dose', async () => {
  const { anna, ben, courseId } = await startApart();
  await editCourse(anna, courseId, { schedule: dailyAt('08:00', '20:00') });
  await perform(anna, courseId, ['takes']);
  await settle(anna, ben);
  ben.network.state = 'is away';
  await ben.state().skipSlot(deterministicSlotId(courseId, FIRST_DAY, '20:00'), 'FORGOT');
  aMinuteLater();
  await editCourse(anna, courseId, { schedule: dailyAt('20:00') });
  await settle(anna, ben);
  expect(dayOn(anna, courseId)).toEqual(['08:00 TAKEN', '20:00 MISSED']);
});

it('the evening dose stays on both phones when the morning dose, already taken, is given up', async () => {
  const { anna, ben, courseId } = await startApart();
  await editCourse(anna, courseId, { schedule: dailyAt('08:00', '20:00') });
  await perform(anna, courseId, ['takes']);
  await settle(anna, ben);
  await editCourse(anna, courseId, { schedule: dailyAt('20:00') });
  await settle(anna, ben);
  for (const device of [anna, ben]) expect(dayOn(device, courseId)).toEqual(['08:00 TAKEN', '20:00 open']);
});

describe.each(['Anna', 'Ben'])(
  "what Ben's phone does by itself, when %s is the first to be online",
  (first) => {
    const tomorrow = addDays(FIRST_DAY, 1);
    const planDose =
      (doseAmount: number): Act =>
      (device, id) =>
        editCourse(device, id, { doseAmount }, tomorrow);
    const pauseForADay: Act = (device, id) =>
      device.state().setCourseStatus(id, 'PAUSED', { autoResumeDateIso: tomorrow });
    const complete: Act = (device, id) => device.state().setCourseStatus(id, 'COMPLETED');

    it.each([
      ['a corrected dose', planDose(5), planDose(0.5), { doseAmount: 0.5 }],
      ['a course completed during its pause', pauseForADay, complete, { status: 'COMPLETED' }],
    ])('yields to %s', async (_case, known, unknown, course) => {
      const { anna, ben, courseId } = await startApart();
      await known(anna, courseId);
      await settle(anna, ben);
      anna.network.state = 'is away';
      ben.network.state = 'is away';
      await unknown(anna, courseId);
      daysLater(1);
      await ben.restart();
      await (first === 'Anna' ? settle(anna, ben) : settle(ben, anna));
      await anna.restart();
      expect([courseOn(anna, courseId), courseOn(ben, courseId)]).toMatchObject([course, course]);
    });
  },
);

describe("Ben's own course, on his phone and his tablet", () => {
  async function startBen() {
    const family = await createTestFamily();
    const { anna, ben, benId, startDevice } = family;
    const courseId = await addStockedCourse(ben, { memberId: benId, visibility: 'SHARED' });
    await settle(ben, anna);
    const tablet = await startDevice('ben@example.org');
    tablet.network.state = 'is away';
    return { ...family, courseId, tablet };
  }

  it.each([
    [['hides'], ['takes']],
    [['takes'], ['hides']],
    [['hides', 'takes'], ['takes']],
    [['takes'], ['takes', 'hides']],
    [['takes', 'hides', 'shows'], ['hides']],
  ] as const)('is hidden and taken once after %j here and %j there', async (onPhone, onTablet) => {
    const { anna, ben, tablet, courseId, sharedHalf } = await startBen();
    await perform(ben, courseId, onPhone);
    await perform(tablet, courseId, onTablet);
    await settle(tablet, ben, anna);
    for (const device of [ben, tablet]) {
      expect([dayOn(device, courseId), stockOn(device, courseId)]).toEqual([['08:00 TAKEN'], [99, 99]]);
    }
    expect(sharedHalf()).not.toContain(`slot_${courseId}`);
    expect([courseOn(anna, courseId), slotsOn(anna, courseId)]).toEqual([undefined, []]);
  });

  it('does not get back a mark that was undone, when a device that missed the undo hides it', async () => {
    const { ben, tablet, courseId } = await startBen();
    await perform(ben, courseId, ['takes']);
    await settle(tablet);
    tablet.network.state = 'is away';
    await perform(ben, courseId, ['undoes', 'retimes', 'pauses']);
    await perform(tablet, courseId, ['hides']);
    await settle(tablet, ben);
    expect([dayOn(ben, courseId), stockOn(ben, courseId)]).toEqual([['08:00 open'], [100, 100]]);
  });

  it('is not lost where the server, in a long push, does not see that it is being moved', async () => {
    const { ben, tablet, courseId, server } = await startBen();
    await perform(ben, courseId, ['hides', 'shows']);
    await perform(tablet, courseId, ['hides']);
    const { handle } = server;
    server.handle = async (request) => {
      server.handle = handle;
      const body = await request.json();
      const results = [];
      for (const mutation of body.mutations) {
        const call = {
          method: 'POST',
          headers: request.headers,
          body: JSON.stringify({ ...body, mutations: [mutation] }),
        };
        results.push(...(await (await handle(new Request(request.url, call))).json()).results);
      }
      return Response.json({ results });
    };
    await settle(tablet, ben);
    expect([courseOn(ben, courseId)?.visibility, dayOn(ben, courseId)]).toEqual(['PRIVATE', ['08:00 open']]);
  });

  it('stays hidden when that is chosen while its showing is being sent again', async () => {
    const { ben, courseId, sharedHalf, server } = await startBen();
    await perform(ben, courseId, ['hides']);
    ben.network.state = 'loses answers';
    await perform(ben, courseId, ['shows']);
    ben.network.state = 'works';
    const { handle } = server;
    server.handle = async (request) => {
      server.handle = handle;
      await ACTS.hides(ben, courseId);
      return handle(request);
    };
    await settle(ben);
    expect(sharedHalf()).not.toContain(`slot_${courseId}`);
  });
});

it("a private course entered on Ben's tablet outlives the first change on the phone with which he joined", async () => {
  const { ben, benId, startDevice } = await createTestFamily();
  const tablet = await startDevice('ben@example.org');
  const courseId = await addStockedCourse(tablet, { memberId: benId, visibility: 'PRIVATE' });
  await tablet.synchronise();
  await ben.state().updateReminderSettings({ advanceMinutes: 5 });
  await settle(ben, tablet);
  expect([courseOn(ben, courseId), courseOn(tablet, courseId)]).toMatchObject([
    { id: courseId },
    { id: courseId },
  ]);
});

it.each(['Anna', 'Ben'])(
  'a rename does not take private mode back when %s is the first to be online',
  async (first) => {
    const { anna, ben, benId } = await startApart();
    const benOn = (device: TestDevice) => device.state().snapshot.members.filter(({ id }) => id === benId);
    await ben.state().setMemberIntakeVisibility(benId, 'PRIVATE');
    aMinuteLater();
    await anna.state().updateMember({ ...benOn(anna)[0], name: 'Benjamin' });
    await (first === 'Anna' ? settle(anna, ben) : settle(ben, anna));
    const member = { name: 'Benjamin', intakeVisibility: 'PRIVATE' };
    expect([...benOn(anna), ...benOn(ben)]).toMatchObject([member, member]);
  },
);
