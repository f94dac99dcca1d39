import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import type { StoreData } from '@/store/storeState';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createPermissionsSetup } from '../tasks/permissionsSetup';
import { createTestServices } from '../testing/createTestServices';
import { createIncoming } from './incoming';
import { createTargetOpener, type TargetRouter } from './targetOpener';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

const NOTHING_GRANTED = { status: 'undetermined', canAskAgain: true } as const;

async function setUp(state: Partial<StoreData>) {
  const { store, services } = await createTestServices(aSnapshot({}), { state });
  const opened: unknown[] = [];
  const router: TargetRouter = {
    push: (href) =>
      void opened.push(
        typeof href === 'string' ? href : [href.pathname, Object.values(href.params ?? {})[0]],
      ),
    setParams: (params) => void opened.push(params),
  };
  const opener = createTargetOpener(services, router);
  const setup = createPermissionsSetup(services, opener, router, async () => ({
    notifications: NOTHING_GRANTED,
    camera: NOTHING_GRANTED,
    fullScreenIntent: NOTHING_GRANTED,
    exactAlarms: NOTHING_GRANTED,
    batteryOptimization: NOTHING_GRANTED,
    installPackages: NOTHING_GRANTED,
    disabledChannels: [],
    manufacturer: '',
    sdkInt: 35,
    dndActive: false,
  }));
  /** What the shell does when the path or the user changes. */
  async function arrive(pathname: string, change: Partial<StoreData> = {}) {
    store.setState(change);
    opener.surroundingsChanged(pathname);
    setup.maybeOpenPermissionsSetup(pathname);
    await vi.advanceTimersByTimeAsync(60);
  }
  return { ...createIncoming(services, opener, router), store, opened, arrive };
}

const STARTING = { initialized: false, authMode: 'unauthenticated' } as const;
const LOCAL = { initialized: true, authMode: 'local-only' } as const;
const NOBODY = { initialized: true, authMode: 'unauthenticated' } as const;

it('opens the newest tap of a cold start above Today, and nothing above that', async () => {
  const { handleTap, arrive, opened } = await setUp(STARTING);
  handleTap({ slotId: 's1' });
  handleTap({ slotId: 's2' });
  await arrive('/');
  await arrive('/', LOCAL);
  expect(opened).toEqual([]);
  await arrive('/today');
  await arrive('/intake/s2');
  await arrive('/today');
  expect(opened).toEqual([['/intake/[id]', 's2']]);

  vi.advanceTimersByTime(1800);
  await arrive('/today');
  await arrive('/today');
  expect(opened.slice(1)).toEqual(['/permissions-setup']);
});

it('keeps a link until somebody uses the app and has left the welcome screen; an update opens for anybody', async () => {
  const { handleUrl, arrive, opened } = await setUp(NOBODY);
  await arrive('/welcome');
  handleUrl('kalvio://care-event/e1');
  await arrive('/welcome', LOCAL);
  expect(opened).toEqual([]);
  await arrive('/today');
  expect(opened).toEqual([['/care-event/[id]', 'e1']]);

  await arrive('/welcome', NOBODY);
  handleUrl('kalvio://profile/updates');
  expect(opened[1]).toMatchObject(['/profile/updates', expect.any(String)]);
});

it('does not open twice what is open', async () => {
  const { handleTap, arrive, opened } = await setUp(LOCAL);
  await arrive('/profile/updates');
  handleTap({ type: 'app_update' });
  await arrive('/profile/reminders');
  handleTap({ type: 'push_test' });
  handleTap({ type: 'family_reminder' });
  expect(opened).toEqual([{ ts: expect.any(String) }, '/(tabs)/today']);
});

it("a family's reminder leads to the doses of today, whichever day was looked at", async () => {
  const { handleTap, arrive, store } = await setUp(LOCAL);
  await arrive('/today');
  store.getState().setSelectedDate(addDays(todayIso(), 1));
  handleTap({ type: 'family_reminder' });
  expect(store.getState().selectedDateIso).toBe(todayIso());
});

it('puts a tapped notification into the inbox as read, but no link', async () => {
  const { handleTap, handleUrl, store, arrive } = await setUp(LOCAL);
  const recordReceivedNotification = vi.fn<() => Promise<void>>().mockResolvedValue();
  const markNotificationRead = vi.fn<() => Promise<void>>().mockResolvedValue();
  store.setState({ recordReceivedNotification, markNotificationRead });
  handleTap({ title: 'Paracetamol', body: '08:00' });
  handleUrl('kalvio://intake/s1');
  handleTap({ slotId: 's1', title: 'Paracetamol', body: '08:00' });
  await arrive('/today');
  const [[entry]] = recordReceivedNotification.mock.calls as unknown[][];
  expect(entry).toMatchObject({ slotId: 's1', title: 'Paracetamol' });
  expect(markNotificationRead.mock.calls).toEqual([[Object(entry).id]]);
});

it('opens an invitation at once, also for those who have not signed in, and keeps its token', async () => {
  const { handleUrl, store, opened } = await setUp(NOBODY);
  handleUrl('https://kalvio.example/join/fam-12');
  expect(store.getState().pendingInviteToken).toBe('FAM-12');
  expect(opened).toEqual([['/invite/[token]', 'FAM-12']]);
});

it('opens nothing above an invitation that comes in the first moment', async () => {
  const { handleUrl, arrive, opened } = await setUp(STARTING);
  const arriving = arrive('/today', LOCAL);
  handleUrl('https://kalvio.example/join/fam-12');
  await arriving;
  expect(opened).toEqual([['/invite/[token]', 'FAM-12']]);
});
