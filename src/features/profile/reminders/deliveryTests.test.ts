/*
 * Checks what testServerPush reports for the different answers of the server, and what
 * handleTestBanner does when the device shows no card. Both run against a test store with faked
 * server and notification calls. Expected texts are the English ones, so rewording them can break
 * these tests.
 */
import { expect, it, vi } from 'vitest';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import { DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { handleTestBanner } from './deliveryTests';
import { testServerPush } from './serverPushTest';

/**
 * The provider decides the name in the report: this one gives "RuStore Push", while others and a
 * missing device give "FCM".
 */
const TOKEN = { token: 'device', platform: 'rustore', provider: 'rustore' } as const;
type Answer = Awaited<ReturnType<KalvioApiClient['sendTestPush']>>;
/**
 * Wraps the data of a request that succeeded. The rejected case has another shape and is written
 * out in the table.
 */
const answer = (data: Extract<Answer, { ok: true }>['data']): Answer => ({ ok: true, status: 200, data });

/**
 * The default stands in for undefined only, so a device without a token has to be passed as null.
 */
async function testPush(sendTestPush: KalvioApiClient['sendTestPush'], device: typeof TOKEN | null = TOKEN) {
  const { store, services } = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: { sendTestPush },
    notifications: { getDevicePushToken: async () => device },
  });
  // Adds getState of the store made above, so the test reads and registers in that same store.
  return testServerPush({ ...services, getState: store.getState }, 'access');
}

// The cases follow the order of judgePushTest. The first leaves out fcmConfigured but claims 2
// sent, which shows that the missing service outweighs the count. The refused ones leave out
// fcmSent, which then counts as 0, and need 2 registered devices to get past the "no device"
// answer.
it.each<[string, Answer, string]>([
  ['not configured, whatever was sent', answer({ fcmSent: 2 }), 'not configured on the server'],
  ['sent', answer({ fcmConfigured: true, fcmSent: 1, deviceTokenCount: 2 }), 'Sent via RuStore Push (1/2)'],
  [
    'no device',
    answer({ fcmConfigured: true, fcmSent: 0, deviceTokenCount: 0 }),
    'not received a push token',
  ],
  [
    'refused, with a reason',
    answer({ fcmConfigured: true, deviceTokenCount: 2, lastError: 'QUOTA' }),
    'Push error: QUOTA',
  ],
  [
    'refused',
    answer({ fcmConfigured: true, deviceTokenCount: 2, fcmFailed: 2, fcmPruned: 1 }),
    '(failed: 2, invalid tokens removed: 1)',
  ],
  [
    'rejected',
    { ok: false, kind: 'server', status: 429, code: 'BUSY', message: 'Too many tests' },
    'Too many',
  ],
])('the push test tells: %s', async (_, given, expected) => {
  const sendTestPush = vi.fn(async () => given);
  expect((await testPush(sendTestPush)).result).toContain(expected);
  // Ties the request to the device: its token must arrive with the access token. The other fields
  // are left open.
  expect(sendTestPush).toHaveBeenCalledWith('access', expect.objectContaining({ token: 'device' }));
});

// The error is thrown inside the server call, and testServerPush has to return a report instead of
// passing it on.
it('a push test that breaks off says so', async () => {
  const report = await testPush(async () => {
    throw new Error('broken');
  }, null);
  expect(report).toEqual({
    result: 'Network error while testing push',
    toast: 'Could not reach the server',
  });
});

// The number is how often the sound is played: once for a chime, not at all for SILENT.
it.each([
  ['SOFT_CHIME', 1],
  ['SILENT', 0],
] as const)(
  'without a card of the device, the test with %s shows the one of the app',
  async (sound, times) => {
    const reminderSettings = { ...DEFAULT_REMINDER_SETTINGS, sound };
    const { store, services } = await createTestStore(aSnapshot({ reminderSettings }));
    const previewSound = vi.fn(async () => true);
    const notifications = {
      ...services.notifications,
      // False means that the device showed no card, which sends handleTestBanner on to the app's
      // own.
      showTestIntakeBanner: async () => false,
      previewSound,
    };
    await handleTestBanner({ getState: store.getState, notifications });
    // "Viza" is the sample name, used because this snapshot has no open intake for today.
    expect(store.getState().liveIntakeBanner).toMatchObject({ isTest: true, memberName: 'Viza' });
    expect(previewSound).toHaveBeenCalledTimes(times);
  },
);
