import { expect, it, vi } from 'vitest';
import { DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import {
  createInitialPermissionsSnapshot,
  UNSUPPORTED_PERMISSION_ITEM,
} from '@/notifications/permissionDefaults';
import type { PermissionsSnapshot } from '@/notifications/types';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createPermissionsSetup } from './permissionsSetup';

const GRANTED = { status: 'granted', canAskAgain: true } as const;
const DENIED = { status: 'denied', canAskAgain: false } as const;

it.each<[string, Partial<PermissionsSnapshot>, boolean, boolean]>([
  ['nothing is missing', {}, true, false],
  ['notifications are refused', { notifications: DENIED }, true, true],
  ['the browser has no notifications', { notifications: UNSUPPORTED_PERMISSION_ITEM }, true, true],
  ['a channel is silenced', { disabledChannels: ['kalvio_family_reminders'] }, true, true],
  ['exact alarms are refused', { exactAlarms: DENIED }, true, true],
  ['the banner is refused', { fullScreenIntent: DENIED }, true, true],
  ['the banner is refused but not wanted', { fullScreenIntent: DENIED }, false, false],
])('when %s', async (_case, missing, showFullScreenBanner, opens) => {
  const family = aSnapshot({ reminderSettings: { ...DEFAULT_REMINDER_SETTINGS, showFullScreenBanner } });
  const { services } = await createTestServices(family);
  const push = vi.fn();
  const probe = vi.fn(async () => ({
    ...createInitialPermissionsSnapshot(),
    notifications: GRANTED,
    ...missing,
  }));
  const arrive = async () => {
    const setup = createPermissionsSetup(services, { isBusy: () => false }, { push }, probe);
    for (const path of ['/cabinet', '/today', '/today']) setup.maybeOpenPermissionsSetup(path);
    await vi.waitFor(async () => expect(probe.mock.results.length).toBeGreaterThan(0));
    await new Promise((resolve) => setTimeout(resolve));
  };
  await arrive();
  expect(push.mock.calls).toEqual(opens ? [['/permissions-setup']] : []);

  // What was in order once is not asked for at the next start.
  await arrive();
  expect(probe).toHaveBeenCalledTimes(opens ? 2 : 1);
});

it.each([
  ['an invitation', '/invite/FAM-1234', false],
  ['a new course', '/course/new', false],
  ['a notification that is just opening its screen', '/today', true],
])(
  'does not cover %s that was opened while it looked, and comes once on the way back',
  async (_case, path, isBusy) => {
    const { services } = await createTestServices(aSnapshot());
    const push = vi.fn();
    const opener = { isBusy: () => false };
    const probe = vi.fn(async () => ({ ...createInitialPermissionsSnapshot(), notifications: DENIED }));
    const setup = createPermissionsSetup(services, opener, { push }, probe);
    setup.maybeOpenPermissionsSetup('/today');
    setup.maybeOpenPermissionsSetup(path);
    opener.isBusy = () => isBusy;
    await vi.waitFor(() => expect(probe).toHaveBeenCalled());
    await new Promise((resolve) => setTimeout(resolve));
    expect(push).not.toHaveBeenCalled();

    opener.isBusy = () => false;
    for (const next of [path, '/today', '/permissions-setup', '/today']) {
      setup.maybeOpenPermissionsSetup(next);
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
    expect(push.mock.calls).toEqual([['/permissions-setup']]);
  },
);
