import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays, nowTimeHHmm, todayIso } from '@/core/dates';
import { findMemberOfAccount } from '@/domain/members/accountBinding';
import type { RecordVisibility } from '@/domain/records/enumerations';
import { createRandom, pickFrom } from '../../../tests/fixtures/random';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { sendUnsentChanges } from '../sync/sendUnsentChanges';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, dailyAt, settle, slotsOn } from '../testing/createTestFamily';

/*
 * Ben, with a phone and a tablet, and Carol join Anna's family, leave it, are removed and come back, through random
 * days on which they enter, take, show, hide and delete courses of their own, also without a network. In the end
 * everybody's courses ring on his devices, once a day, and what he has never shown is on nobody else's.
 */

/** For more: `KALVIO_SEQUENCES=300 npx vitest run randomMoves`; `KALVIO_FIRST_SEED` says which. */
const SEEDS = Array.from(
  { length: Number(process.env.KALVIO_SEQUENCES ?? 5) },
  (_, index) => Number(process.env.KALVIO_FIRST_SEED ?? 1) + index,
);
const STEPS = 50;
const MOST_COURSES = 4;
const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
const NETWORKS = ['works', 'works', 'is away', 'loses answers', 'loses every third answer'] as const;

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T06:05`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

interface Person {
  devices: TestDevice[];
  courseIds: Set<string>;
  takenIds: Set<string>;
  /** Of these the family may keep a copy. */
  shownIds: Set<string>;
}

interface World {
  random: () => number;
  /** Gives the code of an invitation into Anna's family. */
  invite(): Promise<string>;
  remove(device: TestDevice): Promise<unknown>;
}

type Act = (device: TestDevice, person: Person, world: World) => Promise<unknown> | undefined;

const selfOn = (device: TestDevice) => resolveStoreViewer(device.state())?.id ?? '';
/** A device that has never heard of its family may be in anybody's. */
const mayBeGuest = (device: TestDevice) => !device.state().syncScopeId?.startsWith('solo:');
const firstOn = (device: TestDevice, { courseIds }: Person, visibility?: RecordVisibility) =>
  [...courseIds].find((id) => {
    const course = courseOn(device, id);
    return course && (!visibility || course.visibility === visibility);
  });

const join: Act = async (device, _, { invite }) => {
  await sendUnsentChanges(device.state);
  await device.state().acceptFamilyInvite(await invite());
};

const leave: Act = async (device) => {
  if (await sendUnsentChanges(device.state)) await device.state().leaveFamilyGroup();
};

const beRemoved: Act = (device, _, { remove }) => remove(device);

const enter: Act = async (device, { courseIds, shownIds }, { random }) => {
  if (courseIds.size >= MOST_COURSES) return;
  // The wizard is not open while the device hears of another family.
  await device.synchronise();
  const visibility = pickFrom<RecordVisibility>(random, ['SHARED', 'PRIVATE']);
  const id = await addStockedCourse(device, {
    name: `Course of ${nowTimeHHmm()}`,
    memberId: selfOn(device),
    schedule: dailyAt('20:00'),
    visibility,
  });
  courseIds.add(id);
  if (visibility === 'SHARED' && mayBeGuest(device)) shownIds.add(id);
};

const take: Act = (device, { courseIds, takenIds }, { random }) => {
  const today = [...courseIds]
    .flatMap((id) => slotsOn(device, id))
    .filter((slot) => slot.dateIso === todayIso());
  const open = today.filter(({ status }) => status !== 'TAKEN');
  if (open.length === 0) return undefined;
  const { id } = pickFrom(random, open);
  takenIds.add(id);
  return device.state().markSlotTaken(id);
};

const show: Act = (device, person) => {
  const id = firstOn(device, person, 'PRIVATE');
  if (id && mayBeGuest(device)) person.shownIds.add(id);
  return id ? device.state().setCourseVisibility(id, 'SHARED') : undefined;
};

const hide: Act = (device, person) => {
  const id = firstOn(device, person, 'SHARED');
  return id ? device.state().setCourseVisibility(id, 'PRIVATE') : undefined;
};

/** All his devices know of it: a deletion that crosses a move or a showing may leave the course. */
const remove: Act = async (device, person) => {
  await settle(...person.devices);
  const id = firstOn(device, person);
  if (!id) return;
  person.courseIds.delete(id);
  await device.state().deleteCourse(id);
  await settle(...person.devices);
};

const changeNetwork: Act = (device, _, { random }) => {
  device.network.state = pickFrom(random, NETWORKS);
  return undefined;
};

const sleep: Act = (_, __, { random }) => {
  vi.setSystemTime(Date.now() + pickFrom(random, [1, 1, 3, 9]) * DAY_MS);
  return undefined;
};

const synchronise: Act = (device) => device.synchronise();
const restart: Act = (device) => device.restart();

/** As often as each stands here. */
const ACTS: readonly Act[] = [
  ...[join, join, leave, beRemoved],
  ...[enter, enter, take, take, take, show, hide, remove],
  ...[changeNetwork, changeNetwork, synchronise, synchronise, synchronise, restart, sleep],
];

it.each(SEEDS)('everybody keeps his own medicines, whatever family he is in (%i)', async (seed) => {
  const random = createRandom(seed);
  const { startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const startPerson = async (...addresses: string[]): Promise<Person> => ({
    devices: await Promise.all(addresses.map(startDevice)),
    courseIds: new Set(),
    takenIds: new Set(),
    shownIds: new Set(),
  });
  const people = [
    await startPerson('ben@example.org', 'ben@example.org'),
    await startPerson('carol@example.org'),
  ];
  const world: World = {
    random,
    async invite() {
      await settle(anna);
      return inviteFrom(anna);
    },
    async remove(device) {
      await settle(anna);
      const { snapshot, archiveMember } = anna.state();
      const member = findMemberOfAccount(snapshot.members, device.state().session?.userId ?? '');
      if (member) await archiveMember(member.id);
    },
  };

  for (let step = 0; step < STEPS; step++) {
    vi.setSystemTime(Date.now() + MINUTE_MS);
    const person = pickFrom(random, people);
    await pickFrom(random, ACTS)(pickFrom(random, person.devices), person, world);
  }

  vi.setSystemTime(new Date(`${todayIso()}T12:00`));
  const devices = [anna, ...people.flatMap((person) => person.devices)];
  for (const device of devices) await device.restart();
  await settle(...devices);
  for (const person of people) {
    for (const device of devices) {
      if (person.devices.includes(device)) checkOwn(device, person);
      else checkNothingSecret(device, person);
    }
  }
});

function checkOwn(device: TestDevice, { courseIds, takenIds }: Person) {
  const own = device.state().snapshot.medications.filter(({ memberId }) => memberId === selfOn(device));
  expect(own.map(({ id }) => id).sort()).toEqual([...courseIds].sort());
  for (const id of courseIds) {
    const days = device
      .alarms()
      .filter((alarm) => alarm.medicationId === id && !alarm.isRepeat)
      .map(({ dateIso }) => dateIso);
    const coming = [1, 2, 3, 4, 5, 6].map((ahead) => addDays(todayIso(), ahead));
    expect(days, 'rings').toEqual(expect.arrayContaining(coming));
    expect(new Set(days).size, 'rings once').toBe(days.length);

    const taken = slotsOn(device, id).filter(({ status }) => status === 'TAKEN');
    expect(taken.map((slot) => slot.id).sort()).toEqual(
      [...takenIds].filter((slotId) => slotId.includes(id)).sort(),
    );
  }
}

function checkNothingSecret(device: TestDevice, { courseIds, shownIds }: Person) {
  const secret = [...courseIds].filter((id) => !shownIds.has(id));
  for (const id of secret) expect([courseOn(device, id), slotsOn(device, id)]).toEqual([undefined, []]);
}
