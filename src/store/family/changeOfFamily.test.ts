import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { aCourse, aMedicine, aMember, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { addStockedCourse, courseOn, settle, slotsOn, stockOn } from '../testing/createTestFamily';
import { BEN, ringsOn, selfOn, startApart } from '../testing/startApart';

/* A person's own medicines go on ringing on his devices, whatever family he is in, and nobody else gets to see them. */

const ACCEPT = '/v1/family/invites/accept';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const WEEK = [3, 4, 5, 6, 7, 8, 9];

type Start = Awaited<ReturnType<typeof startApart>>;

const WAYS: [string, (start: Start) => Promise<unknown>][] = [
  ['joins a family', ({ join }) => join()],
  [
    'joins a family, and never hears the answer',
    async ({ ben, join }) => {
      ben.network.lostOnce = ACCEPT;
      await join();
    },
  ],
  [
    'is removed from a family',
    async ({ join, remove, ben, anna }) => {
      await join();
      await settle(ben, anna);
      await ben.state().setCourseVisibility(ben.state().snapshot.medications[0].id, 'SHARED');
      await settle(ben, anna);
      await remove();
    },
  ],
  [
    'comes back from the archive, and never hears the answer',
    async ({ join, anna, ben }) => {
      await join();
      await settle(ben, anna);
      await anna.state().archiveMember(selfOn(ben));
      await settle(anna, ben);
      ben.network.lostOnce = ACCEPT;
      await join();
    },
  ],
  [
    'leaves a family',
    async ({ join, ben, anna }) => {
      await join();
      await settle(ben, anna);
      await ben.state().setCourseVisibility(ben.state().snapshot.medications[0].id, 'SHARED');
      await settle(ben, anna);
      await ben.state().leaveFamilyGroup();
    },
  ],
];

describe.each(WAYS)('who %s', (_, move) => {
  it.each(['phone', 'tablet'])(
    'keeps his medicines, when his %s is the first to hear of it',
    async (first) => {
      const start = await startApart();
      const { anna, ben, startDevice } = start;
      const medicine = { memberId: selfOn(ben), visibility: 'SHARED' } as const;
      const courseId = await addStockedCourse(ben, medicine);
      await ben.synchronise();
      const tablet = await startDevice(BEN);
      await move(start);
      await (first === 'phone' ? settle(ben, tablet, anna) : settle(tablet, ben, anna));

      for (const device of [ben, tablet]) {
        expect(courseOn(device, courseId)).toMatchObject({ memberId: selfOn(device), visibility: 'PRIVATE' });
        expect(slotsOn(device, courseId)).toHaveLength(8);
        expect(ringsOn(device, courseId)).toEqual(WEEK);
        expect(stockOn(device, courseId)[0]).toBe(100);
      }
    },
  );
});

it('a guest is not taken for somebody who has yet to join, and keeps his private courses', async () => {
  const { anna, ben, startDevice, join } = await startApart();
  const grandma = aMember({ name: 'Grandma', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
  const grandmaId = await anna.state().addMember(grandma);
  await anna.synchronise();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'PRIVATE' });
  await ben.synchronise();
  const tablet = await startDevice(BEN);

  // The family hears of him only when his device has heard of the family.
  ben.network.lostOnce = ACCEPT;
  await join();
  await settle(tablet, ben, anna);
  for (const device of [ben, tablet]) {
    expect(selfOn(device)).not.toBe(grandmaId);
    expect(courseOn(device, courseId)?.memberId).toBe(selfOn(device));
    expect(ringsOn(device, courseId)).toEqual(WEEK);
  }
  expect(anna.state().snapshot.members).toHaveLength(3);
});

it('a large family, which comes in many parts, loses nothing to who joins it', async () => {
  const { server, anna, ben, startDevice, join } = await startApart();
  const { handle } = server;
  server.handle = (request) => handle(new Request(request.url.replace('limit=500', 'limit=2'), request));
  const names = ['Iron', 'Iodine', 'Zinc', 'Calcium'];
  for (const name of names) await addStockedCourse(anna, { name, memberId: selfOn(anna) });
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
  await settle(anna, ben);
  const tablet = await startDevice(BEN);
  await join();
  await settle(tablet, ben, anna);
  expect(
    anna
      .state()
      .snapshot.medications.map(({ name }) => name)
      .sort(),
  ).toEqual(names.sort());
  expect(ringsOn(tablet, courseId)).toEqual(WEEK);
});

/** Ben was removed from Anna's family, which still has a course of his. */
async function startRemoved() {
  const start = await startApart();
  const { anna, ben, join, remove } = start;
  await join();
  await settle(ben, anna);
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'SHARED' });
  await settle(ben, anna);
  await remove();
  await settle(ben, anna);
  return { ...start, courseId };
}

it('a course that its owner has deleted at home does not wait for him in the family that he comes back to', async () => {
  const { anna, ben, join, courseId } = await startRemoved();
  await ben.state().deleteCourse(courseId);
  await settle(ben);
  await join();
  await settle(ben, anna);
  for (const device of [ben, anna]) expect(courseOn(device, courseId)).toBeUndefined();
});

it.each(['at home', 'in another family'])(
  'nor does it when his phone has deleted it %s, and he comes back on his tablet',
  async (where) => {
    const { anna, ben, startDevice, inviteFrom, courseId } = await startRemoved();
    const tablet = await startDevice(BEN);
    const invitation = await inviteFrom(await startDevice('carol@example.org'));
    if (where === 'in another family') await ben.state().acceptFamilyInvite(invitation);
    await settle(ben, tablet);
    await ben.state().deleteCourse(courseId);
    await ben.synchronise();
    if (where === 'at home') await ben.state().acceptFamilyInvite(invitation);

    await tablet.synchronise();
    await tablet.state().acceptFamilyInvite(await inviteFrom(anna));
    await settle(tablet, anna);
    for (const device of [tablet, anna]) expect(courseOn(device, courseId)).toBeUndefined();
  },
);

it('a course deleted after the move does not come back from a device on which it was never hidden', async () => {
  const { ben, startDevice, join } = await startApart();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'SHARED' });
  const tablet = await startDevice(BEN);
  await settle(ben, tablet);
  await join();
  await ben.state().deleteCourse(courseId);
  await settle(ben, tablet);
  for (const device of [ben, tablet]) expect(courseOn(device, courseId)).toBeUndefined();
});

it('a course hidden and shown again stays with who is removed, on a device that has heard of neither', async () => {
  const { ben, startDevice, join, remove } = await startApart();
  await join();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'SHARED' });
  const tablet = await startDevice(BEN);
  await settle(ben, tablet);
  for (const visibility of ['PRIVATE', 'SHARED'] as const) {
    await ben.state().setCourseVisibility(courseId, visibility);
    await ben.synchronise();
  }
  await remove();
  await settle(tablet);
  expect(ringsOn(tablet, courseId)).toEqual(WEEK);
});

it('a private course that was deleted before the move does not come along from a device that has not heard of it', async () => {
  const { anna, ben, startDevice, inviteFrom } = await startApart();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'PRIVATE' });
  await ben.synchronise();
  const tablet = await startDevice(BEN);
  await settle(tablet, ben);
  await tablet.state().deleteCourse(courseId);
  await tablet.synchronise();
  await tablet.state().acceptFamilyInvite(await inviteFrom(anna));
  await settle(ben, tablet, anna);
  for (const device of [ben, tablet]) expect(courseOn(device, courseId)).toBeUndefined();
});

it('who has left a family takes his doses out of what he buys for himself', async () => {
  const { anna, ben, join } = await startApart();
  await join();
  await addStockedCourse(anna, { memberId: selfOn(anna) });
  await settle(anna, ben);
  const { id: _, ...course } = aCourse({ memberId: selfOn(ben) });
  const courseId = await ben.state().addCourse(course);
  await settle(ben, anna);
  await ben.state().leaveFamilyGroup();
  await ben.state().upsertCabinetMedicine(aMedicine({ remainingUnits: 30 }));
  await ben.state().markSlotTaken(slotsOn(ben, courseId)[0].id);
  expect(ben.state().snapshot.cabinetMedicines).toMatchObject([{ remainingUnits: 29 }]);
});
