// Copy to src/store/family/ and run: npx vitest run newPhoneJoins
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, settle } from '../testing/createTestFamily';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it('who signs in on a new phone and accepts at once keeps his heart pills', async () => {
  const { server, startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  await anna.synchronise();
  const old = await startDevice('ben@example.org');
  const id = await addStockedCourse(old, {
    name: 'Heart pills',
    memberId: resolveStoreViewer(old.state())?.id ?? '',
  });
  await old.synchronise();

  // The old phone stays in a drawer. The screens lead on while the family is on its way.
  const phone = await startDevice();
  const { handle } = server;
  let arrive = () => {};
  const isAsked = new Promise<void>((asked) => {
    server.handle = async (request) => {
      const answer = await handle(request);
      if (request.url.includes('/delta/pull')) {
        server.handle = handle;
        asked();
        await new Promise<void>((resolve) => {
          arrive = resolve;
        });
      }
      return answer;
    };
  });
  const signingIn = phone.signIn('ben@example.org');
  await isAsked;
  const joining = phone.state().acceptFamilyInvite(await inviteFrom(anna));
  await new Promise((resolve) => setTimeout(resolve, 300));
  arrive();
  expect(await joining).toMatchObject({ ok: true });
  await signingIn;
  await settle(phone, anna);
  expect(courseOn(phone, id)?.name).toBe('Heart pills');
  expect(phone.alarms().filter(({ medicationId }) => medicationId === id).length).toBeGreaterThan(5);
});
