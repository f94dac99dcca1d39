import { expect, it } from 'vitest';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, settle } from '../testing/createTestFamily';

it('a server that does not name the scope with its pages', async () => {
  const { server, startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const phone = await startDevice('ben@example.org');
  const tablet = await startDevice('ben@example.org');
  await addStockedCourse(anna, { name: 'Iron', memberId: resolveStoreViewer(anna.state())?.id ?? '' });
  await settle(anna, phone, tablet);
  await phone.state().acceptFamilyInvite(await inviteFrom(anna));
  await phone.synchronise();
  const { handle } = server;
  let pulls = 0;
  server.handle = async (request) => {
    if (!request.url.includes('/delta/pull')) return handle(request);
    if (++pulls > 300) throw new Error('endless');
    const answer = await handle(new Request(request.url.replace('limit=500', 'limit=5'), request));
    const { syncScopeId: _, ...page } = await answer.json();
    return Response.json(page);
  };
  await tablet.state().syncNow();
  expect(pulls).toBeLessThan(50);
});
