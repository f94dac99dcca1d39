import { expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { KalvioApiClient } from './kalvioApi';

/** What the operation sends: method and path, and the body when there is one. */
async function sent(operation: (client: KalvioApiClient) => Promise<unknown>) {
  let request: { call: string; body?: string } | undefined;
  const client = new KalvioApiClient('https://server.test', async (url, { method, body }) => {
    request = {
      call: `${method} ${new URL(url).pathname}${new URL(url).search}`,
      ...(body && { body: `${body}` }),
    };
    return Response.json({});
  });
  await operation(client);
  return request;
}

const push = {
  token: 't',
  platform: 'android',
  appVersion: '2',
  buildNumber: 1,
  deviceName: 'd',
  soundKey: 's',
} as const;

it.each<[string, (client: KalvioApiClient) => Promise<unknown>, string, unknown?]>([
  [
    'a delta pull without a scope',
    (client) => client.pullSyncDelta('t', 120),
    'GET /v1/sync/delta/pull?sharedCursor=120&privateCursor=0&limit=500',
  ],
  [
    'a pull of a scope',
    (client) => client.pullSync('t', 3, 4, 'group:1&x=2'),
    'GET /v1/sync/pull?since=3&privateSince=4&scope=group%3A1%26x%3D2',
  ],
  [
    'an invite for nobody in particular',
    (client) => client.createFamilyInvite('t'),
    'POST /v1/family/invites',
    { role: 'MEMBER' },
  ],
  ['nobody to keep', (client) => client.logoutAll('t'), 'POST /v1/auth/logout-all'],
  [
    'a session to keep',
    (client) => client.logoutAll('t', 'r'),
    'POST /v1/auth/logout-all',
    { keepRefreshToken: 'r' },
  ],
  ['a blank refresh token', (client) => client.logout(' '), 'POST /v1/auth/logout', {}],
  [
    'an address as typed',
    (client) => client.transferFamilyOrganizer('t', { targetEmail: ' Boris@Example.org ' }),
    'POST /v1/family/transfer-organizer',
    { targetEmail: 'boris@example.org' },
  ],
  ['no device for a test push', (client) => client.sendTestPush('t'), 'POST /v1/push/test', {}],
  [
    'a device without a language',
    (client) => client.registerPushToken(push, 't'),
    'POST /v1/push/register',
    { ...push, locale: 'be' },
  ],
  [
    'a code with a path',
    (client) => client.previewFamilyInvite('FAM/../../ME?x#y'),
    'GET /v1/family/invites/FAM%2F..%2F..%2FME%3Fx%23y',
  ],
  ['a code that leads up', (client) => client.previewFamilyInvite('..'), 'GET /v1/family/invites/%252E%252E'],
  [
    'half a character',
    (client) => client.searchMedicines('Но\ud83d'),
    'GET /v1/medicines/search?q=%D0%9D%D0%BE%EF%BF%BD',
  ],
])('sends %s', async (_, operation, call, body) => {
  syncI18nLocale('BE');
  const request = await sent(operation);
  expect(request?.call).toBe(call);
  expect(request?.body && JSON.parse(request.body)).toEqual(body);
});
