import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { nowTimeHHmm } from '@/core/dates';
import { buildDigestsFromSplit } from '@/data/sync/deltaMeta';
import { isOnlyPlanned } from '@/domain/intakes/openSlot';
import type { RecordVisibility } from '@/domain/records/enumerations';
import { createRandom, pickFrom } from '../../../tests/fixtures/random';
import { aCourse, aMedicine, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';
import {
  addStockedCourse,
  courseOn,
  createTestFamily,
  dailyAt,
  settle,
  slotsOn,
  UNITS_AT_FIRST,
} from '../testing/createTestFamily';
import { createLedger } from '../testing/ledger';
import {
  changeTimes,
  type FamilyAct,
  hideOrShow,
  pauseOrResume,
  skip,
  snooze,
  take,
  undo,
} from '../testing/randomFamilyActs';
import { splitForUser } from './syncFamily';

/*
 * Two devices of one person live through a random morning: they take intakes and take them back, write the
 * shopping list, lose the network or only its answers, and are killed in the middle of it. In the end both show
 * the same, all that was done, and not one unit too many or too few.
 *
 * Each device acts on intakes and items of its own, so that the last act on each is known.
 */

/** Of each kind. For more: `KALVIO_SEQUENCES=1000 npx vitest run syncRandom`; `KALVIO_FIRST_SEED` says which. */
const SEEDS = Array.from(
  { length: Number(process.env.KALVIO_SEQUENCES ?? 5) },
  (_, index) => Number(process.env.KALVIO_FIRST_SEED ?? 1) + index,
);
/** Sequences that once went wrong, each in a way of its own. */
const HARD_SEEDS = [203, 299, 547, 965].filter((seed) => !SEEDS.includes(seed));
const STEPS = 40;
const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
const NETWORKS = ['works', 'works', 'is away', 'loses answers'] as const;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T06:05`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

interface Person {
  device: TestDevice;
  /** Its intakes: the first device's are those of the morning. */
  isMorning: boolean;
  items: string[];
  /** Changes that are still being saved. */
  underWay: Promise<unknown>[];
}

/** What both devices have to show in the end. */
interface Expected {
  taken: Set<string>;
  /** Whether each item is bought, by its name. */
  items: Map<string, boolean>;
}

type Act = (person: Person, random: () => number, expected: Expected) => Promise<unknown> | undefined;

const takeIntake: Act = ({ device, isMorning }, random, { taken }) => {
  const open = intakesOf(device, isMorning).filter(({ status }) => status !== 'TAKEN');
  const { id } = pickFrom(random, open);
  taken.add(id);
  return device.act((store) => store.markSlotTaken(id));
};

const takeBack: Act = ({ device, isMorning }, random, { taken }) => {
  const done = intakesOf(device, isMorning).filter(({ status }) => status === 'TAKEN');
  if (done.length === 0) return undefined;
  const { id } = pickFrom(random, done);
  taken.delete(id);
  return device.act((store) => store.undoSlotTaken(id));
};

const addItem: Act = ({ device, items }, _random, expected) => {
  const name = `Item of ${nowTimeHHmm()}`;
  items.push(name);
  expected.items.set(name, false);
  return device.act((store) =>
    store.addShoppingItem({
      name,
      form: 'TABLET',
      packSize: 1,
      packCount: 1,
      memberIds: [],
      reason: 'MANUAL',
      isPurchased: false,
      isTransferred: false,
    }),
  );
};

const buyItem: Act = ({ device, items }, random, expected) => {
  if (items.length === 0) return undefined;
  const name = pickFrom(random, items);
  expected.items.set(name, !expected.items.get(name));
  return device.act((store) => store.toggleShoppingPurchased(itemIdOf(device, name)));
};

const deleteItem: Act = ({ device, items }, _random, expected) => {
  const name = items.pop();
  if (!name) return undefined;
  expected.items.delete(name);
  return device.act((store) => store.deleteShoppingItem(itemIdOf(device, name)));
};

const changeNetwork: Act = ({ device }, random) => {
  device.network.state = pickFrom(random, NETWORKS);
  return undefined;
};

const restart: Act = async ({ device, underWay }) => {
  await Promise.all(underWay);
  await device.restart();
};

const synchronise: Act = ({ device }) => device.synchronise();

/** As often as each stands here. */
const ACTS: readonly Act[] = [
  ...[takeIntake, takeIntake, takeIntake, takeIntake, takeBack, takeBack],
  ...[addItem, buyItem, deleteItem],
  ...[changeNetwork, changeNetwork, restart, synchronise, synchronise, synchronise],
];
const WAITED_FOR: readonly Act[] = [addItem, restart];

describe.each([
  ['record by record', true],
  ['as a whole', false],
])('a family that travels %s', (_title, hasDeltaSync) => {
  it.each(SEEDS)('is the same everywhere in the end (%i)', async (seed) => {
    const random = createRandom(seed);
    const { startDevice } = await createTestDevices({ hasDeltaSync });
    const phone = await startDevice('anna@example.org');
    await addCourse(phone, 'Paracetamol', 'SHARED');
    // A vault that is sent whole replaces another device's.
    if (hasDeltaSync) await addCourse(phone, 'Melatonin', 'PRIVATE');
    // A whole family doesn't tell what was deleted from what is new.
    const acts = hasDeltaSync ? ACTS : ACTS.filter((act) => act !== deleteItem);
    await phone.synchronise();
    const tablet = await startDevice('anna@example.org');

    const people: Person[] = [
      { device: phone, isMorning: true, items: [], underWay: [] },
      { device: tablet, isMorning: false, items: [], underWay: [] },
    ];
    const expected: Expected = { taken: new Set(), items: new Map() };
    for (let step = 0; step < STEPS; step++) {
      vi.setSystemTime(Date.now() + MINUTE_MS);
      const person = pickFrom(random, people);
      const act = pickFrom(random, acts);
      const done = act(person, random, expected);
      if (done) person.underWay.push(done);
      if (WAITED_FOR.includes(act) || random() < 0.5) await done;
    }

    for (const { device } of people) device.network.state = 'works';
    for (const { device } of [...people, ...people, ...people]) await device.synchronise();
    expect(familyOf(tablet)).toEqual(familyOf(phone));
    const { intakeSlots, medications, cabinetMedicines, shoppingItems } = phone.state().snapshot;
    const taken = intakeSlots.filter(({ status }) => status === 'TAKEN');
    expect(new Set(taken.map(({ id }) => id))).toEqual(expected.taken);
    expect(new Map(shoppingItems.map(({ name, isPurchased }) => [name, isPurchased]))).toEqual(
      expected.items,
    );
    for (const { id, cabinetMedicineId, remainingUnits } of medications) {
      const units = UNITS_AT_FIRST - taken.filter(({ medicationId }) => medicationId === id).length;
      const medicine = cabinetMedicines.find((other) => other.id === cabinetMedicineId);
      expect([remainingUnits, medicine?.remainingUnits]).toEqual([units, units]);
    }
  });
});

/*
 * Anna's phone, Ben's phone and his tablet live through random days. Anybody takes, skips, snoozes and takes back
 * any intake of the child, and Ben his own on both devices; each kind adds something that is done to the courses.
 */
describe.each<[string, FamilyAct[]]>([
  ['intakes alone', []],
  ['changed times', [changeTimes, changeTimes]],
  ['paused courses', [pauseOrResume, pauseOrResume]],
  ['hidden courses', [hideOrShow, hideOrShow, hideOrShow]],
  ['all of it', [changeTimes, pauseOrResume, hideOrShow, hideOrShow]],
])('a family with %s', (_title, courseActs) => {
  const acts = [take, take, take, take, undo, undo, skip, snooze, ...courseActs];

  it.each([...SEEDS, ...HARD_SEEDS])('holds what people did (%i)', async (seed) => {
    const random = createRandom(seed);
    const { anna, ben, childId, benId, startDevice, sharedHalf } = await createTestFamily();
    const schedule = dailyAt('08:00', '20:00');
    const childsCourse = await addStockedCourse(anna, { name: 'Iron', memberId: childId, schedule });
    const bensCourse = await addStockedCourse(ben, {
      name: 'Statin',
      memberId: benId,
      visibility: 'SHARED',
      schedule,
    });
    await settle(anna, ben);
    const tablet = await startDevice('ben@example.org');
    const devices = [anna, ben, tablet];
    const ledger = createLedger(devices);

    const underWay: unknown[] = [];
    for (let step = 0; step < STEPS; step++) {
      vi.setSystemTime(Date.now() + MINUTE_MS);
      const device = pickFrom(random, devices);
      const luck = random();
      if (luck < 0.6) {
        underWay.push(pickFrom(random, acts)(device, random, ledger));
      } else if (luck < 0.75) {
        device.network.state = pickFrom(random, NETWORKS);
      } else if (luck < 0.88) {
        underWay.push(device.synchronise());
      } else {
        if (luck > 0.95) vi.setSystemTime(Date.now() + pickFrom(random, [1, 1, 3, 9]) * DAY_MS);
        // Only what is saved was done.
        await Promise.all(underWay);
        await device.restart();
      }
      if (random() < 0.5) await underWay.at(-1);
    }

    await Promise.all(underWay);
    for (const device of devices) await device.state().ensureRollingSlotsAndAlarms();
    await settle(...devices);
    expect(devices.map((device) => device.state().syncStatus)).toEqual(['synced', 'synced', 'synced']);
    for (const device of devices) ledger.check(device, childsCourse);
    for (const device of [ben, tablet]) ledger.check(device, bensCourse);
    const isHidden = courseOn(ben, bensCourse)?.visibility === 'PRIVATE';
    if (isHidden) {
      expect(sharedHalf()).not.toMatch(new RegExp(`"(id|medicationId)":"${bensCourse}"`));
      expect([courseOn(anna, bensCourse), slotsOn(anna, bensCourse)]).toEqual([undefined, []]);
    } else {
      ledger.check(anna, bensCourse);
    }
    expect(answersOn(tablet)).toEqual(answersOn(ben));
    expect(answersOn(anna)).toEqual(answersOn(ben, isHidden ? bensCourse : undefined));
  });
});

/** The courses, and the intakes that somebody has acted on. */
function answersOn(device: TestDevice, hiddenCourseId?: string) {
  const { medications, intakeSlots } = device.state().snapshot;
  return Object.fromEntries([
    ...medications
      .filter(({ id }) => id !== hiddenCourseId)
      .map(({ id, status, schedule, visibility }) => [id, { status, schedule, visibility }]),
    ...intakeSlots
      .filter((slot) => slot.medicationId !== hiddenCourseId && !isOnlyPlanned(slot))
      .map(({ id, status }) => [id, status]),
  ]);
}

async function addCourse(device: TestDevice, name: string, visibility: RecordVisibility) {
  const { id: _medicineId, ...medicine } = aMedicine({
    name,
    visibility,
    remainingUnits: UNITS_AT_FIRST,
    packSize: UNITS_AT_FIRST,
  });
  const cabinetMedicineId = await device.act((store) => store.upsertCabinetMedicine(medicine));
  const memberId = device.state().snapshot.members[0].id;
  const times = ['08:00', '12:00', '16:00', '20:00'];
  const { id: _courseId, ...course } = aCourse({
    name,
    visibility,
    memberId,
    cabinetMedicineId,
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times },
  });
  await device.act((store) => store.addCourse(course));
}

function intakesOf(device: TestDevice, isMorning: boolean) {
  const { intakeSlots } = device.state().snapshot;
  return intakeSlots.filter(({ scheduledTimeIso }) => (scheduledTimeIso ?? '') < '13:00' === isMorning);
}

function itemIdOf(device: TestDevice, name: string): string {
  return device.state().snapshot.shoppingItems.find((item) => item.name === name)?.id ?? '';
}

/** Names each record that differs. */
function familyOf(device: TestDevice): Record<string, string> {
  const { sharedSnapshot, privateVault } = splitForUser(device.state());
  return buildDigestsFromSplit(sharedSnapshot, privateVault).entityDigests;
}
