import { beforeEach, describe, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMember } from '../../../tests/fixtures/smallFamily';
import { accessTokenOf, resolveStoreViewer } from '../storeHelpers';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';

/* Who is who on the phones of one family, whatever they have heard of each other. */

beforeEach(() => {
  syncI18nLocale('en');
});

const tokenOf = (device: TestDevice) => accessTokenOf(device.state()) ?? '';
const viewerOf = (device: TestDevice) => resolveStoreViewer(device.state()) as FamilyMember;
const namesOn = (device: TestDevice) =>
  device
    .state()
    .snapshot.members.filter(({ isArchived }) => !isArchived)
    .map(({ name }) => name)
    .sort();
const coursesOn = (device: TestDevice) =>
  device.state().snapshot.medications.map(({ name, memberId }) => [name, memberId]);
const memberOn = (device: TestDevice, id: string) =>
  device.state().snapshot.members.find((member) => member.id === id) as FamilyMember;

async function startFamily() {
  const { server, startDevice } = await createTestDevices();
  const api = new KalvioApiClient('http://server.test', (url, init) => server.handle(new Request(url, init)));
  const anna = await startDevice('anna@example.org');
  const ben = await startDevice('ben@example.org');

  async function overviewOf(device: TestDevice) {
    const answer = await api.getFamilyOverview(tokenOf(device));
    if (!answer.ok) throw new Error(answer.message);
    return answer.data;
  }
  async function invite(memberId?: string) {
    await anna.synchronise();
    const answer = await api.createFamilyInvite(tokenOf(anna), 'MEMBER', memberId);
    return answer.ok ? answer.data.token : '';
  }
  return {
    api,
    startDevice,
    anna,
    ben,
    overviewOf,
    invite,
    addDad: () =>
      anna.state().addMember(aMember({ name: 'Dad', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false })),
    async join(memberId?: string) {
      const joined = await ben.state().acceptFamilyInvite(await invite(memberId));
      await ben.synchronise();
      return joined;
    },
    openSettings: async (device: TestDevice) =>
      device.state().reconcileCloudFamilyMembers(await overviewOf(device)),
    async settle() {
      for (const device of [anna, ben, anna, ben, anna, ben]) await device.synchronise();
    },
  };
}

/** Anna with Ben, who has joined as "Dad" and keeps a course to himself. */
async function startWithDad() {
  const family = await startFamily();
  const dad = await family.addDad();
  await family.join(dad);
  await family.ben.state().addCourse(aCourse({ name: 'Secret', memberId: dad, visibility: 'PRIVATE' }));
  await family.settle();
  return { ...family, dad };
}

/** As an older app would send it, which checks nothing. */
async function overwrite({ api, anna }: Awaited<ReturnType<typeof startFamily>>, member: FamilyMember) {
  const mutation = {
    clientMutationId: `overwrite_${member.id}`,
    vaultKind: 'shared',
    entityType: 'family_member',
    entityId: member.id,
    operation: 'UPSERT',
    baseEntityVersion: 99,
    payload: member,
  } as const;
  expect((await api.pushSyncDelta(tokenOf(anna), { mutations: [mutation] })).ok).toBe(true);
}

describe('an account has one member', () => {
  type Family = Awaited<ReturnType<typeof startFamily>>;

  it.each<[string, (family: Family, dad: string) => Promise<unknown>]>([
    [
      'the overview comes before the pull',
      async ({ anna, join, openSettings }, dad) => {
        await join(dad);
        await openSettings(anna);
        expect(namesOn(anna)).toEqual(['Dad', 'anna']);
      },
    ],
    [
      'the overview comes while nothing can be pulled',
      async ({ anna, join, openSettings }, dad) => {
        await join(dad);
        anna.network.state = 'is away';
        await openSettings(anna);
        await anna.synchronise();
        anna.network.state = 'works';
      },
    ],
    [
      'the overview comes before his phone has said who he is',
      async ({ anna, ben, api, invite, openSettings }, dad) => {
        const token = await invite(dad);
        await api.acceptFamilyInvite(tokenOf(ben), token);
        await openSettings(anna);
        await anna.synchronise();
        await ben.state().acceptFamilyInvite(token);
      },
    ],
    [
      'his phone gets nothing of the family at first',
      async ({ ben, invite }, dad) => {
        const token = await invite(dad);
        const { requests } = ben.network;
        requests.push = (request) => {
          if (request === 'POST /v1/family/invites/accept') ben.network.state = 'is away';
          return 0;
        };
        expect((await ben.state().acceptFamilyInvite(token)).ok).toBe(true);
        expect(ben.state().lastSyncedMs).toBeNull();
        requests.push = () => 0;
        ben.network.state = 'works';
      },
    ],
    [
      'his profile is edited by who has not heard that he joined',
      async ({ anna, join, openSettings }, dad) => {
        await join(dad);
        await anna.state().updateMember({ ...memberOn(anna, dad), notes: 'asthma' });
        await openSettings(anna);
      },
    ],
    [
      'he was in the family before, and was removed',
      async ({ anna, ben, join, settle }, dad) => {
        await join();
        await settle();
        await anna.state().archiveMember(viewerOf(ben).id);
        await settle();
        await join(dad);
      },
    ],
  ])('when %s', async (_, happen) => {
    const family = await startFamily();
    const { anna, ben, settle, openSettings, startDevice } = family;
    const dad = await family.addDad();
    await happen(family, dad);
    await settle();
    await openSettings(anna);
    await openSettings(ben);
    await settle();

    const tablet = await startDevice('ben@example.org');
    for (const device of [anna, ben, tablet]) {
      expect(namesOn(device)).toEqual(['Dad', 'anna']);
      expect(memberOn(device, dad).accountUserId).toBe(ben.state().session?.userId);
    }
    expect([viewerOf(ben).id, viewerOf(tablet).id]).toEqual([dad, dad]);
  });

  it('and a member who opens an invitation made for another stays himself', async () => {
    const { ben, join, addDad } = await startFamily();
    await join();
    await join(await addDad());
    expect(viewerOf(ben).name).toBe('Ben');
    expect(namesOn(ben)).toEqual(['Anna', 'Ben', 'Dad']);
  });

  it("and a new device that gets the overview first does not take the organizer's place", async () => {
    const { anna, dad, startDevice, openSettings, settle } = await startWithDad();
    await anna.state().addCourse(aCourse({ name: 'Hers', memberId: viewerOf(anna).id }));
    await anna.synchronise();
    const tablet = await startDevice();
    tablet.network.state = 'is away';
    await tablet.signIn('ben@example.org');
    await tablet.state().addCourse(aCourse({ name: 'New', memberId: 'member_self', visibility: 'PRIVATE' }));
    await openSettings(tablet);
    await tablet.synchronise();
    tablet.network.state = 'works';
    await tablet.synchronise();
    await settle();

    expect(viewerOf(tablet)).toMatchObject({ id: dad, name: 'Dad' });
    expect(coursesOn(tablet).sort()).toEqual([
      ['Hers', 'member_self'],
      ['New', dad],
      ['Secret', dad],
    ]);
    expect(namesOn(anna)).toEqual(['Dad', 'anna']);
    expect(coursesOn(anna)).toEqual([['Hers', viewerOf(anna).id]]);
  });
});

describe('archiving a member with an account', () => {
  it('takes him out of the group, or does not happen', async () => {
    const { anna, ben, dad, overviewOf, settle } = await startWithDad();
    anna.network.state = 'is away';
    expect(await anna.state().archiveMember(dad)).toBe(false);
    expect(anna.state().toastMessage).toMatch(/^Could not remove the member/);
    anna.network.state = 'works';
    await anna.state().updateMember({ ...memberOn(anna, dad), isArchived: true });
    expect(namesOn(anna)).toEqual(['Dad', 'anna']);

    expect(await anna.state().archiveMember(dad)).toBe(true);
    await settle();
    expect((await overviewOf(anna)).members).toHaveLength(1);
    expect([namesOn(anna), namesOn(ben)]).toEqual([['anna'], ['ben']]);
    expect(coursesOn(ben)).toEqual([['Secret', viewerOf(ben).id]]);
  });

  it('needs no removal when he has left by himself', async () => {
    const { anna, ben, dad } = await startWithDad();
    await ben.state().leaveFamilyGroup();
    expect(await anna.state().archiveMember(dad)).toBe(true);
  });

  it('does not last where he stayed in the group: his device brings him back, as himself', async () => {
    const family = await startWithDad();
    const { anna, ben, dad, settle } = family;
    await overwrite(family, { ...memberOn(anna, dad), isArchived: true });
    await settle();
    expect(viewerOf(ben)).toMatchObject({ id: dad, isCurrentUser: true, isArchived: false });
    expect(await ben.state().updateFamilySettings({ allowFamilyNudges: false })).toBe(false);
    expect(namesOn(anna)).toEqual(['Dad', 'anna']);
    expect(coursesOn(ben)).toEqual([['Secret', dad]]);
  });
});

it('a role without device is not for who has an account, and opens nothing where he has one', async () => {
  const family = await startWithDad();
  const { anna, ben, dad, settle, openSettings } = family;
  const withoutDevice = { ...memberOn(anna, dad), role: 'ADULT_NO_DEVICE', hasOwnDevice: false } as const;
  expect(await anna.state().updateMember(withoutDevice)).toBe(false);

  await overwrite(family, withoutDevice);
  await settle();
  await ben.state().markSlotTaken(ben.state().snapshot.intakeSlots[0].id);
  await settle();
  expect(anna.state().snapshot).toMatchObject({ medications: [], intakeSlots: [] });

  await openSettings(anna);
  await settle();
  expect(viewerOf(ben).role).toBe('MEMBER_WITH_DEVICE');
  expect(coursesOn(ben)).toEqual([['Secret', dad]]);
});

it('who has left and is cared for without a device stays in the care of the family', async () => {
  const family = await startWithDad();
  const { anna, ben, dad, settle, openSettings } = family;
  await ben.state().leaveFamilyGroup();
  await overwrite(family, { ...memberOn(anna, dad), role: 'ADULT_NO_DEVICE', hasOwnDevice: false });
  await settle();
  await openSettings(anna);
  expect(await anna.state().addCourse(aCourse({ memberId: dad }))).not.toBe('');
});

it("nobody changes another member's privacy, not even the organizer", async () => {
  const { anna, ben, dad, settle } = await startWithDad();
  const courseId = await ben
    .state()
    .addCourse(aCourse({ name: 'Open', memberId: dad, visibility: 'SHARED' }));
  await settle();

  await anna.state().setCourseVisibility(courseId, 'PRIVATE');
  expect(anna.state().toastMessage).toBe("You don't have permission to edit this member's course");
  await anna.state().setMemberIntakeVisibility(dad, 'PRIVATE');
  await anna.state().updateMember({ ...memberOn(anna, dad), intakeVisibility: 'PRIVATE' });
  await settle();

  expect(viewerOf(ben).intakeVisibility).toBe('FAMILY_VIEW');
  expect(coursesOn(anna)).toEqual([['Open', dad]]);
  expect(coursesOn(ben)).toHaveLength(2);
});

it('a private course that is deleted leaves no history to the family', async () => {
  const { anna, ben, settle } = await startWithDad();
  const [{ id, medicationId }] = ben.state().snapshot.intakeSlots;
  await ben.state().markSlotTaken(id);
  await ben.state().deleteCourse(medicationId, { keepHistory: true });
  await settle();
  expect(anna.state().snapshot.intakeSlots).toEqual([]);
});

it('names the family to a guest although the server holds nothing of it', async () => {
  const { join } = await startFamily();
  expect(await join()).toMatchObject({ ok: true, groupName: 'Family' });
});

it('keeps what the organizer enters before she has heard of her first guest', async () => {
  const { anna, ben, join, settle } = await startFamily();
  await join();
  await anna.state().addCourse(aCourse({ name: 'Hers', memberId: viewerOf(anna).id }));
  await settle();
  for (const device of [anna, ben]) expect(coursesOn(device)).toEqual([['Hers', viewerOf(anna).id]]);
});
