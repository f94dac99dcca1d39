import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { aMember, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { TestDevice } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, settle, slotsOn } from '../testing/createTestFamily';
import { BEN, ringsOn, selfOn, startApart } from '../testing/startApart';

/* Nobody loses a medicine because his device, or an answer, had not arrived yet when he came or went. */

const ACCEPT = '/v1/family/invites/accept';
const PULL = '/v1/sync/delta/pull';
const WEEK = [3, 4, 5, 6, 7, 8, 9];

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it('who signs in on a new phone and accepts at once keeps his heart pills', async () => {
  const { server, anna, ben, startDevice, inviteFrom } = await startApart();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
  await ben.synchronise();

  // The screens lead on while the family is on its way.
  const phone = await startDevice();
  const { handle } = server;
  let arrive = () => {};
  const isAsked = new Promise<void>((asked) => {
    server.handle = async (request) => {
      const answer = await handle(request);
      if (new URL(request.url).pathname !== PULL) return answer;
      server.handle = handle;
      asked();
      await new Promise<void>((resolve) => {
        arrive = resolve;
      });
      return answer;
    };
  });
  const signingIn = phone.signIn(BEN);
  await isAsked;
  const joining = phone.state().acceptFamilyInvite(await inviteFrom(anna));
  arrive();
  expect(await joining).toMatchObject({ ok: true });
  await signingIn;
  await settle(phone, anna);
  expect(ringsOn(phone, courseId)).toEqual(WEEK);
});

it('who accepts on a tablet that has long been closed keeps what his phone has added, or is told why not yet', async () => {
  const { anna, ben, startDevice, inviteFrom } = await startApart();
  const tablet = await startDevice(BEN);
  await settle(tablet, ben);
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
  await ben.synchronise();

  // The phone breaks, and the tablet is opened by the invitation.
  const token = await inviteFrom(anna);
  tablet.network.lostOnce = PULL;
  expect(await tablet.state().acceptFamilyInvite(token)).toEqual({ ok: false, message: 'Interrupted' });
  expect(await tablet.state().acceptFamilyInvite(token)).toMatchObject({ ok: true });
  await settle(tablet, anna);
  expect(ringsOn(tablet, courseId)).toEqual(WEEK);
});

/** Anna has entered Grandma's Warfarin, and then that Grandma has a device of her own. */
async function enterGrandma(anna: TestDevice) {
  const grandma = aMember({
    name: 'Grandma',
    role: 'ADULT_NO_DEVICE',
    hasOwnDevice: false,
    isCurrentUser: false,
  });
  const id = await anna.state().addMember(grandma);
  const courseId = await addStockedCourse(anna, { name: 'Warfarin', memberId: id });
  await anna.state().updateMember({ ...grandma, id, role: 'MEMBER_WITH_DEVICE', hasOwnDevice: true });
  await anna.synchronise();
  return { id, courseId };
}

it.each(['at once', 'later', 'never'])(
  'whose first answer was lost, and who accepts again %s, is whom the invitation was made for',
  async (when) => {
    const { anna, ben, inviteFrom } = await startApart();
    const { id, courseId } = await enterGrandma(anna);
    const token = await inviteFrom(anna, 'MEMBER', id);

    ben.network.lostOnce = ACCEPT;
    expect(await ben.state().acceptFamilyInvite(token)).toMatchObject({ ok: false });
    if (when !== 'at once') await ben.restart();
    if (when === 'later') await ben.synchronise();
    if (when !== 'never') expect(await ben.state().acceptFamilyInvite(token)).toMatchObject({ ok: true });
    await settle(ben, anna);
    for (const device of [ben, anna]) {
      const names = device.state().snapshot.members.map(({ name }) => name);
      expect(names.sort()).toEqual(['Grandma', 'anna']);
    }
    expect(selfOn(ben)).toBe(id);
    expect(ringsOn(ben, courseId)).toEqual(WEEK);
  },
);

it('whose answer was lost, and who then accepts a general invitation, is whom the first was made for', async () => {
  const { anna, ben, join } = await startApart();
  const { id, courseId } = await enterGrandma(anna);
  ben.network.lostOnce = ACCEPT;
  await join(id);
  await join();
  await settle(ben, anna);
  expect(ringsOn(ben, courseId)).toEqual(WEEK);
});

it('who could not accept an invitation made for somebody else does not become that person later', async () => {
  const { anna, ben, startDevice, inviteFrom, join } = await startApart();
  const tablet = await startDevice(BEN);
  const { id } = await enterGrandma(anna);
  ben.network.state = 'is away';
  await join(id);
  await tablet.state().acceptFamilyInvite(await inviteFrom(anna));
  await settle(tablet, anna, ben);
  expect(selfOn(ben)).not.toBe(id);
});

it('after the wrong person was removed, the right one is whom the invitation was made for', async () => {
  const { anna, ben, join, startDevice, inviteFrom } = await startApart();
  const { id, courseId } = await enterGrandma(anna);
  await join(id);
  await settle(ben, anna);
  await anna.state().archiveMember(id);
  await anna.state().restoreMember(id);
  await settle(anna, ben);
  const grandma = await startDevice('grandma@example.org');
  await grandma.state().acceptFamilyInvite(await inviteFrom(anna, 'MEMBER', id));
  await settle(grandma, anna);
  expect(ringsOn(grandma, courseId)).toEqual(WEEK);
});

it('a tablet whose changes the server refuses keeps what his phone has added, too', async () => {
  const { server, anna, ben, startDevice, inviteFrom } = await startApart();
  await addStockedCourse(ben, { memberId: selfOn(ben) });
  const tablet = await startDevice(BEN);
  await settle(tablet, ben);
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
  await ben.synchronise();
  const { handle } = server;
  server.handle = async (request) =>
    request.url.endsWith('/v1/sync/delta/push') ? Response.json({}, { status: 500 }) : handle(request);
  await tablet.state().markSlotTaken(tablet.state().snapshot.intakeSlots[0].id);
  await tablet.state().acceptFamilyInvite(await inviteFrom(anna));
  server.handle = handle;
  await settle(tablet, anna);
  expect(ringsOn(tablet, courseId)).toEqual(WEEK);
});

it('who is removed and invited again as another member, before his devices hear of it, keeps his private course', async () => {
  const { anna, ben, startDevice, join } = await startApart();
  const tablet = await startDevice(BEN);
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'PRIVATE' });
  await settle(anna, ben, tablet);
  const joinAsNewMember = async () => {
    const { id: _, ...member } = aMember({ name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
    const memberId = await anna.state().addMember(member);
    await anna.synchronise();
    await join(memberId);
    await anna.synchronise();
  };
  await joinAsNewMember();
  expect(await anna.state().archiveMember(selfOn(ben))).toBe(true);
  await joinAsNewMember();

  await settle(anna, ben, tablet);
  for (const device of [ben, tablet]) {
    expect(courseOn(device, courseId)?.memberId).toBe(selfOn(device));
    expect(ringsOn(device, courseId)).toEqual(WEEK);
  }
});

it('what was his own alone stays unseen where he accepts on both devices at once', async () => {
  const { anna, ben, startDevice, inviteFrom } = await startApart();
  const tablet = await startDevice(BEN);
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben), visibility: 'SHARED' });
  await settle(anna, ben, tablet);
  const token = await inviteFrom(anna);
  await Promise.all([ben, tablet].map((device) => device.state().acceptFamilyInvite(token)));
  await settle(anna, ben, tablet);
  const holders = [anna, ben, tablet].filter((device) => courseOn(device, courseId));
  expect(holders).toEqual([ben, tablet]);
});

it.each([null, '/v1/family'])(
  'a guest who has shown his heart pills keeps them when he leaves, though an answer is lost (%s)',
  async (lost) => {
    const { anna, ben, join } = await startApart();
    const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
    await ben.synchronise();
    await join();
    await settle(ben, anna);
    await ben.state().setCourseVisibility(courseId, 'SHARED');
    await ben.state().markSlotTaken(slotsOn(ben, courseId)[0].id);
    await settle(ben, anna);

    ben.network.lostOnce = lost;
    expect(await ben.state().leaveFamilyGroup()).toEqual({ ok: true });
    await settle(ben);
    expect(ringsOn(ben, courseId)).toEqual(WEEK.slice(1));
    expect(slotsOn(ben, courseId).filter(({ status }) => status === 'TAKEN')).toHaveLength(1);
  },
);

it('what he has shown the family outlives his removal, though he comes back on a tablet that has not heard of it', async () => {
  const { anna, ben, startDevice, inviteFrom, join } = await startApart();
  const courseId = await addStockedCourse(ben, { memberId: selfOn(ben) });
  await join();
  const tablet = await startDevice(BEN);
  await settle(anna, ben, tablet);
  tablet.network.state = 'is away';
  await ben.state().setCourseVisibility(courseId, 'SHARED');
  await settle(ben, anna);

  expect(await anna.state().archiveMember(selfOn(ben))).toBe(true);
  tablet.network.state = 'works';
  await tablet.state().acceptFamilyInvite(await inviteFrom(anna));
  await settle(tablet, ben);
  for (const device of [ben, tablet]) expect(ringsOn(device, courseId)).toEqual(WEEK);
});

it('what he deletes after leaving a family stays deleted when his tablet is opened', async () => {
  const { anna, ben, startDevice, join } = await startApart();
  await join();
  const course = { memberId: selfOn(ben), visibility: 'PRIVATE' } as const;
  const [courseId, keptId] = [await addStockedCourse(ben, course), await addStockedCourse(ben, course)];
  const tablet = await startDevice(BEN);
  await settle(ben, anna, tablet);

  await ben.state().leaveFamilyGroup();
  await ben.synchronise();
  await ben.state().deleteCourse(courseId);
  await ben.synchronise();
  await settle(tablet, ben);
  for (const device of [ben, tablet]) {
    expect(courseOn(device, courseId)).toBeUndefined();
    expect(ringsOn(device, keptId)).toEqual(WEEK);
  }
});
