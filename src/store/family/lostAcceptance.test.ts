import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { aMember, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { accessTokenOf, resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, settle } from '../testing/createTestFamily';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it.each(['at once', 'later'])(
  'who accepts again %s, since the first answer was lost, is whom the invitation was made for',
  async (when) => {
    const { server, startDevice } = await createTestDevices();
    const api = new KalvioApiClient('http://server.test', (url, init) =>
      server.handle(new Request(url, init)),
    );
    const anna = await startDevice('anna@example.org');
    const member = aMember({
      name: 'Grandma',
      role: 'ADULT_NO_DEVICE',
      hasOwnDevice: false,
      isCurrentUser: false,
    });
    const grandma = await anna.state().addMember(member);
    const courseId = await addStockedCourse(anna, { name: 'Warfarin', memberId: grandma });
    await anna
      .state()
      .updateMember({ ...member, id: grandma, role: 'MEMBER_WITH_DEVICE', hasOwnDevice: true });
    await anna.synchronise();
    const phone = await startDevice('gran@example.org');
    await phone.synchronise();
    const invite = await api.createFamilyInvite(accessTokenOf(anna.state()) ?? '', 'MEMBER', grandma);
    const token = invite.ok ? invite.data.token : '';

    const { handle } = server;
    server.handle = async (request) => {
      const answer = await handle(request);
      if (!request.url.endsWith('/invites/accept')) return answer;
      server.handle = handle;
      throw new Error('Interrupted');
    };
    expect(await phone.state().acceptFamilyInvite(token)).toMatchObject({ ok: false });
    if (when === 'later') await phone.synchronise();
    expect(await phone.state().acceptFamilyInvite(token)).toMatchObject({ ok: true });
    await settle(phone, anna);
    for (const device of [phone, anna]) {
      const names = device.state().snapshot.members.map(({ name }) => name);
      expect(names.sort()).toEqual(['Grandma', 'anna']);
    }
    expect(resolveStoreViewer(phone.state())?.id).toBe(grandma);
    expect(phone.alarms().filter(({ medicationId }) => medicationId === courseId).length).toBeGreaterThan(5);
  },
);
