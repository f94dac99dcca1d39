// Copy to src/store/family/ and run: npx vitest run courseLostAtLeaving
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, settle, slotsOn } from '../testing/createTestFamily';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it.each([0, 1])(
  'a guest who shows his heart pills keeps them when he leaves and %i answers are lost',
  async (lost) => {
    const { server, startDevice, inviteFrom } = await createTestDevices();
    const anna = await startDevice('anna@example.org');
    await anna.synchronise();
    const ben = await startDevice('ben@example.org');
    const id = await addStockedCourse(ben, {
      name: 'Heart pills',
      memberId: resolveStoreViewer(ben.state())?.id ?? '',
    });
    await ben.synchronise();
    await ben.state().acceptFamilyInvite(await inviteFrom(anna));
    await settle(ben, anna);
    await ben.state().setCourseVisibility(id, 'SHARED');
    await ben.state().markSlotTaken(slotsOn(ben, id)[0].id);
    await settle(ben, anna);

    const { handle } = server;
    let left = lost;
    server.handle = async (request) => {
      const answer = await handle(request);
      if (new URL(request.url).pathname === '/v1/family' && left-- > 0) throw new Error('Interrupted');
      return answer;
    };
    expect(await ben.state().leaveFamilyGroup()).toEqual({ ok: true });
    await settle(ben);
    expect(courseOn(ben, id)?.name).toBe('Heart pills');
    expect(ben.alarms().filter(({ medicationId }) => medicationId === id).length).toBeGreaterThan(5);
    expect(slotsOn(ben, id).filter(({ status }) => status === 'TAKEN')).toHaveLength(1);
  },
);
