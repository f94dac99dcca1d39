import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import type { ShoppingItem } from '@/domain/records/cabinet';
import { aCourse, aMedicine, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { isFamilyToCome } from '../storeHelpers';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';
import { addStockedCourse } from '../testing/createTestFamily';

const ANNA = 'anna@example.org';
const BEN = 'ben@example.org';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

function buy(device: TestDevice, name: string): Promise<void> {
  const item: Omit<ShoppingItem, 'id'> = {
    name,
    form: 'TABLET',
    packSize: 1,
    packCount: 1,
    memberIds: [],
    reason: 'MANUAL',
    isPurchased: false,
    isTransferred: false,
  };
  return device.act((store) => store.addShoppingItem(item));
}
const shoppingOf = (device: TestDevice) => device.state().snapshot.shoppingItems.map(({ name }) => name);

/** Anna's phone has synchronised: from now on records travel one by one. */
async function startSynchronised() {
  const devices = await createTestDevices();
  const phone = await devices.startDevice(ANNA);
  await buy(phone, 'Tea');
  await phone.synchronise();
  phone.network.requests.length = 0;
  return { ...devices, phone };
}

type Devices = Awaited<ReturnType<typeof createTestDevices>>;

/** The server's next answer to a request of the path; the request has no effect. */
function answerOnce({ server }: Pick<Devices, 'server'>, path: string, status: number, body: object) {
  const { handle } = server;
  server.handle = async (request) => {
    if (new URL(request.url).pathname !== path) return handle(request);
    server.handle = handle;
    return Response.json(body, { status });
  };
}

/** Holds the next request of the path back: `arrived` resolves when it was sent, `release` lets it through. */
function holdOnce({ server }: Pick<Devices, 'server'>, path: string) {
  const { handle } = server;
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const arrived = new Promise<void>((resolve) => {
    server.handle = async (request) => {
      if (new URL(request.url).pathname !== path) return handle(request);
      server.handle = handle;
      resolve();
      await released;
      return handle(request);
    };
  });
  return { arrived, release };
}

describe('two devices', () => {
  it('each bring what the other did', async () => {
    const { phone, startDevice } = await startSynchronised();
    const tablet = await startDevice(ANNA);
    expect(shoppingOf(tablet)).toEqual(['Tea']);
    await buy(tablet, 'Honey');
    await tablet.synchronise();
    await phone.synchronise();
    expect(shoppingOf(phone)).toEqual(['Tea', 'Honey']);
    expect(phone.state()).toMatchObject({ syncStatus: 'synced', syncError: null, lastSyncedMs: Date.now() });
  });

  it('agree on one version of a record that both changed', async () => {
    const { phone, startDevice } = await startSynchronised();
    const tablet = await startDevice(ANNA);
    const [member] = phone.state().snapshot.members;
    phone.network.state = 'is away';
    await phone.act((store) => store.updateMember({ ...member, name: 'Anna' }));
    vi.setSystemTime(Date.now() + 1000);
    await tablet.act((store) => store.updateMember({ ...member, name: 'Ann' }));
    await tablet.synchronise();
    phone.network.state = 'works';
    await phone.synchronise();
    await tablet.synchronise();
    expect(phone.state().snapshot.members).toMatchObject([{ name: 'Ann' }]);
    expect(tablet.state().snapshot.members).toMatchObject([{ name: 'Ann' }]);
  });

  it('agree on what is gone, also when the server has forgotten that it was deleted', async () => {
    const { phone, ...devices } = await startSynchronised();
    const { snapshot, deltaMeta } = phone.state();
    const [payload] = snapshot.members;
    const member = { entityType: 'family_member', entityId: payload.id, entityVersion: 9, payload };
    const { sharedCursor } = deltaMeta;
    const page = { resetRequired: true, sharedCursor, sharedDeltas: [member] };
    answerOnce(devices, '/v1/sync/delta/pull', 200, page);
    await phone.synchronise();
    expect(shoppingOf(phone)).toEqual([]);
  });

  it('agree without single records: a refused family is merged with the newer one and sent again', async () => {
    const devices = await createTestDevices({ hasDeltaSync: false });
    const phone = await devices.startDevice(ANNA);
    await buy(phone, 'Tea');
    await phone.synchronise();
    const tablet = await devices.startDevice(ANNA);
    phone.network.requests.length = 0;
    const held = holdOnce(devices, '/v1/sync/push');
    await buy(phone, 'Milk');
    await held.arrived;
    await buy(tablet, 'Honey');
    await tablet.synchronise();
    held.release();
    await phone.synchronise();
    expect(phone.network.requests.filter((request) => request === 'POST /v1/sync/push')).toHaveLength(2);
    await tablet.synchronise();
    expect(shoppingOf(tablet).sort()).toEqual(['Honey', 'Milk', 'Tea']);
    expect(shoppingOf(phone).sort()).toEqual(['Honey', 'Milk', 'Tea']);
  });
});

describe('what is changed during a pass', () => {
  it.each(['POST /v1/sync/delta/push', 'GET /v1/sync/delta/pull'])(
    '%s goes with one after it',
    async (path) => {
      const { phone, server, startDevice } = await startSynchronised();
      const isPush = path.startsWith('POST');
      const held = holdOnce({ server }, path.split(' ')[1]);
      const pass = isPush ? buy(phone, 'Honey') : phone.act((store) => store.syncNow());
      await held.arrived;
      expect(phone.state().syncStatus).toBe('syncing');
      await buy(phone, 'Milk');
      await Promise.all([1, 2, 3].map(() => phone.act((store) => store.syncNow())));
      expect(phone.network.requests.filter((request) => request.includes('/v1/sync'))).toEqual([path]);
      held.release();
      await pass;
      await phone.synchronise();
      expect(phone.state()).toMatchObject({ syncStatus: 'synced', outbox: [] });

      const expected = isPush ? ['Tea', 'Honey', 'Milk'] : ['Tea', 'Milk'];
      expect(shoppingOf(phone)).toEqual(expected);
      expect(shoppingOf(await startDevice(ANNA))).toEqual(expected);
    },
  );
});

describe('a change that the server does not take', () => {
  it.each([
    [500, { error: 'Out of order' }, 'error', 'Out of order'],
    [409, { error: 'Not now', code: 'BUSY' }, 'error', 'Not now'],
  ])('with %i waits, and the user is told', async (status, body, syncStatus, syncError) => {
    const devices = await startSynchronised();
    const { phone, startDevice } = devices;
    answerOnce(devices, '/v1/sync/delta/push', status, body);
    await buy(phone, 'Honey');
    await vi.waitFor(() => expect(phone.state()).toMatchObject({ syncStatus, syncError }));
    expect(phone.state().outbox).toHaveLength(1);
    await phone.synchronise();
    expect(shoppingOf(await startDevice(ANNA))).toEqual(['Tea', 'Honey']);
  });

  it('without a network waits, also for the next start', async () => {
    const { phone, startDevice } = await startSynchronised();
    phone.network.state = 'is away';
    await buy(phone, 'Honey');
    await phone.synchronise();
    expect(phone.state().syncStatus).toBe('offline');
    phone.network.state = 'works';
    await phone.restart();
    await phone.synchronise();
    expect(phone.state()).toMatchObject({ syncStatus: 'synced', outbox: [] });
    expect(shoppingOf(await startDevice(ANNA))).toEqual(['Tea', 'Honey']);
  });

  it('refused by itself stays on the device, and is offered with the next push', async () => {
    const devices = await startSynchronised();
    const { phone, startDevice } = devices;
    answerOnce(devices, '/v1/sync/delta/push', 200, {
      results: [{ outcome: 'REJECTED', entityType: 'shopping_item' }],
      serverVersion: 3,
      sharedCursor: 0,
      privateCursor: 0,
    });
    await buy(phone, 'Honey');
    await phone.synchronise();
    expect(phone.state()).toMatchObject({ syncStatus: 'synced', outbox: [] });
    expect(shoppingOf(phone)).toEqual(['Tea', 'Honey']);
    await buy(phone, 'Milk');
    await phone.synchronise();
    expect(shoppingOf(await startDevice(ANNA)).sort()).toEqual(['Honey', 'Milk', 'Tea']);
  });

  it('as a whole family, though nothing newer can be fetched, waits', async () => {
    const { server, startDevice } = await createTestDevices({ hasDeltaSync: false });
    const phone = await startDevice(ANNA);
    await buy(phone, 'Tea');
    await phone.synchronise();
    const { handle } = server;
    let version = 100;
    server.handle = async (request) => {
      if (!request.url.endsWith('/v1/sync/push')) return handle(request);
      const state = { members: phone.state().snapshot.members };
      return Response.json(
        { code: 'SYNC_CONFLICT', error: 'Newer', serverVersion: version++, state },
        { status: 409 },
      );
    };
    await buy(phone, 'Honey');
    await vi.waitFor(() => expect(phone.state().syncStatus).toBe('conflict'));
    expect(version).toBe(101);
    expect(phone.state()).toMatchObject({
      syncError: 'Could not complete sync after a version conflict.',
      outbox: [{ operation: 'CREATE' }],
    });
    expect(shoppingOf(phone)).toEqual(['Tea', 'Honey']);
  });
});

it('sends many changes in several calls, and all of them again when one failed', async () => {
  const { phone, server, startDevice } = await startSynchronised();
  phone.network.state = 'is away';
  const medicines = Array.from({ length: 401 }, (_, index) => `Item ${index}`);
  await Promise.all(medicines.map((name) => buy(phone, name)));
  await phone.synchronise();
  const { handle } = server;
  let calls = 0;
  server.handle = async (request) => {
    if (!request.url.endsWith('/delta/push')) return handle(request);
    calls += 1;
    return calls === 2 ? Response.json({ error: 'Gone' }, { status: 404 }) : handle(request);
  };
  phone.network.state = 'works';
  await phone.synchronise();
  expect([calls, phone.state().syncStatus, phone.state().outbox.length]).toEqual([2, 'error', 401]);
  await phone.synchronise();
  expect([calls, phone.state().syncStatus, phone.state().outbox.length]).toEqual([4, 'synced', 0]);
  // More than one page of a pull.
  expect(shoppingOf(await startDevice(ANNA))).toHaveLength(402);
});

it.each([
  ['once', 1],
  ['from now on', Number.POSITIVE_INFINITY],
])('loses nothing of others when the server knows no single records %s', async (_, times) => {
  const { phone, server, startDevice } = await startSynchronised();
  const tablet = await startDevice(ANNA);
  await buy(tablet, 'Honey');
  await tablet.synchronise();
  // The answer names the family's version, which has the honey. The phone does not.
  const held = holdOnce({ server }, '/v1/sync/delta/pull');
  const bought = buy(phone, 'Milk');
  await held.arrived;
  phone.network.state = 'loses answers';
  held.release();
  await bought;
  await phone.synchronise();

  const { handle } = server;
  let refused = 0;
  server.handle = async (request) => {
    if (!request.url.includes('/delta/') || refused >= times) return handle(request);
    refused += 1;
    return Response.json({ error: 'Not found' }, { status: 404 });
  };
  phone.network.state = 'works';
  await buy(phone, 'Rum');
  for (const device of [phone, phone, phone, tablet]) await device.synchronise();
  for (const device of [phone, tablet]) {
    expect(shoppingOf(device).sort()).toEqual(['Honey', 'Milk', 'Rum', 'Tea']);
    expect(device.state()).toMatchObject({ syncStatus: 'synced', outbox: [] });
  }
});

describe('another family', () => {
  /** Ben, who has two devices, is asked into Anna's family on one of them. */
  async function moveBen() {
    const devices = await startSynchronised();
    const { server, startDevice } = devices;
    const phone = await startDevice(BEN);
    await buy(phone, 'Beer');
    await phone.synchronise();
    const tablet = await startDevice(BEN);

    const client = new KalvioApiClient('http://server.test', (url, init) =>
      server.handle(new Request(url, init)),
    );
    const invite = await client.createFamilyInvite(server.signIn(ANNA).accessToken ?? '', 'MEMBER');
    if (!invite.ok) throw new Error(invite.message);
    expect(await tablet.act((store) => store.acceptFamilyInvite(invite.data.inviteUrl))).toMatchObject({
      ok: true,
    });
    await tablet.synchronise();
    return { ...devices, phone, tablet };
  }

  it.each([true, false])(
    'takes the place of the old one on the other device (with a change pending: %s)',
    async (hasChange) => {
      const { phone, tablet } = await moveBen();
      if (hasChange) await buy(phone, 'Wine');
      await phone.synchronise();
      expect(shoppingOf(phone)).toEqual(['Tea']);
      expect(phone.state()).toMatchObject({ outbox: [], syncStatus: 'synced' });
      expect(phone.state().syncScopeId).toBe(tablet.state().syncScopeId);
      expect(phone.state().snapshot.members.find(({ isCurrentUser }) => isCurrentUser)).toMatchObject({
        contact: BEN,
      });
      await tablet.synchronise();
      expect(shoppingOf(tablet)).toEqual(['Tea']);
    },
  );

  it('that does not come is asked for again, and gets nothing of the old one', async () => {
    const devices = await moveBen();
    const { phone, tablet } = devices;
    answerOnce(devices, '/v1/sync/delta/pull', 500, { error: 'Out of order' });
    await buy(phone, 'Wine');
    await vi.waitFor(() => expect(phone.state().syncStatus).toBe('error'));
    await buy(phone, 'Rum');
    await phone.synchronise();
    await tablet.synchronise();
    expect([shoppingOf(phone), shoppingOf(tablet)]).toEqual([['Tea'], ['Tea']]);
  });
});

describe('a session', () => {
  it('that has expired keeps the changes until the user signs in again', async () => {
    const { phone, server, startDevice } = await startSynchronised();
    server.data.sessions.length = 0;
    await buy(phone, 'Honey');
    await vi.waitFor(() => expect(phone.state().syncStatus).toBe('auth_expired'));
    expect(phone.state()).toMatchObject({
      authMode: 'authenticated',
      syncError: 'Session expired. Please sign in again to sync.',
    });
    // It gives way to what is being said, which may have an "Undo".
    for (const [said, heard] of [
      ['Taken: Iron', 'Taken: Iron'],
      [null, 'Session expired — sign in again in Profile'],
    ]) {
      phone.state().showToast(said);
      await phone.state().syncNow();
      expect(phone.state().toastMessage).toBe(heard);
    }
    await phone.signIn(ANNA);
    await phone.synchronise();
    expect(shoppingOf(await startDevice(ANNA))).toEqual(['Tea', 'Honey']);
  });

  it('that ends during a pass leaves it without an effect', async () => {
    const devices = await startSynchronised();
    const { phone } = devices;
    const held = holdOnce(devices, '/v1/sync/delta/push');
    await buy(phone, 'Honey');
    await held.arrived;
    await phone.act((store) => store.logout());
    const signedOut = phone.state();
    held.release();
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(phone.state()).toEqual(signedOut);
    expect(signedOut).toMatchObject({ syncStatus: 'idle', outbox: [], lastSyncedMs: null });
  });

  it('takes nothing along that was written before anybody signed in', async () => {
    const { startDevice } = await createTestDevices();
    const phone = await startDevice();
    await phone.act((store) => store.continueLocally('Anna'));
    await buy(phone, 'Tea');
    await phone.signIn(ANNA);
    await phone.synchronise();
    expect(shoppingOf(phone)).toEqual([]);
    expect(shoppingOf(await startDevice(ANNA))).toEqual([]);
  });

  it('of somebody else on the same device sees and sends nothing of the one before', async () => {
    const { phone, startDevice } = await startSynchronised();
    phone.network.state = 'is away';
    await buy(phone, 'Honey');
    await phone.synchronise();
    phone.network.state = 'works';
    await phone.signIn(BEN);
    await buy(phone, 'Beer');
    await phone.synchronise();
    expect(shoppingOf(phone)).toEqual(['Beer']);
    expect(shoppingOf(await startDevice(BEN))).toEqual(['Beer']);
    await phone.signIn(ANNA);
    await phone.synchronise();
    expect(shoppingOf(await startDevice(ANNA))).toEqual(['Tea', 'Honey']);
  });
});

it('keeps the private records of a user whose first pull failed', async () => {
  const { server, startDevice } = await createTestDevices();
  const phone = await startDevice(ANNA);
  const { id: _, ...medicine } = aMedicine({ visibility: 'PRIVATE' });
  const cabinetMedicineId = await phone.act((store) => store.upsertCabinetMedicine(medicine));
  const [{ id: memberId }] = phone.state().snapshot.members;
  const { id: __, ...course } = aCourse({ cabinetMedicineId, memberId, visibility: 'PRIVATE' });
  await phone.act((store) => store.addCourse(course));
  await phone.synchronise();
  // The family is a new one, as after leaving another; the vault follows its owner.
  const [space] = server.data.spaces;
  space.vault = { sequence: 0, entities: {}, seenMutationIds: {} };

  const tablet = await startDevice();
  tablet.network.state = 'is away';
  await tablet.signIn(ANNA);
  await buy(tablet, 'Tea');
  tablet.network.state = 'works';
  await tablet.synchronise();
  expect((await startDevice(ANNA)).state().snapshot).toMatchObject({
    cabinetMedicines: [{ visibility: 'PRIVATE' }],
    medications: [{ visibility: 'PRIVATE' }],
    shoppingItems: [{ name: 'Tea' }],
  });
});

it('a new phone whose first answer was lost gets its family, and rings, without being touched', async () => {
  const { startDevice } = await createTestDevices();
  const old = await startDevice(ANNA);
  const courseId = await addStockedCourse(old, { memberId: old.state().snapshot.members[0].id });
  await old.synchronise();

  const phone = await startDevice();
  phone.network.state = 'is away';
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true });
  await phone.signIn(ANNA);
  expect(phone.alarms()).toEqual([]);
  phone.network.state = 'works';
  await vi.advanceTimersByTimeAsync(10_000);
  await vi.waitFor(() => expect(phone.alarms().map(({ medicationId }) => medicationId)).toContain(courseId));
});

it('an empty account is known to be empty at a start without a network', async () => {
  const { startDevice } = await createTestDevices();
  const phone = await startDevice(ANNA);
  phone.network.state = 'is away';
  await phone.restart();
  expect(isFamilyToCome(phone.state())).toBe(false);
});

it('a server that does not name the new family with its pages is not asked for ever', async () => {
  const { server, phone, startDevice, inviteFrom } = await startSynchronised();
  const [old, tablet] = [await startDevice(BEN), await startDevice(BEN)];
  await old.state().acceptFamilyInvite(await inviteFrom(phone));
  const { handle } = server;
  let pulls = 0;
  server.handle = async (request) => {
    if (!request.url.includes('/delta/pull')) return handle(request);
    if (++pulls > 50) throw new Error('For ever');
    const answer = await handle(new Request(request.url.replace('limit=500', 'limit=1'), request));
    const { syncScopeId: _, ...page } = await answer.json();
    return Response.json(page);
  };
  await tablet.state().syncNow();
  expect(tablet.state().syncStatus).toBe('synced');
  expect(shoppingOf(tablet)).toEqual(['Tea']);
});
