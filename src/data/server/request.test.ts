/*
 * Checks how requests to the account server are signed, renewed, timed out and turned into
 * results, by calling methods of the API client over a fake transport. The helper for clients
 * hands out prepared answers in order and records each request before answering, so a test can
 * compare both the result and what was sent. The session hooks play the part that renews tokens.
 * Expected messages are English texts, so the locale is set before each test, and the real clock
 * is put back after each one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { KalvioApiClient } from './kalvioApi';
import { platformTransport } from './transport';
import type { AuthInterceptor } from './types';

const ORIGIN = 'https://server.test';

/** A client whose server gives these answers in turn, and what it was asked. */
function clientOf(...answers: (Response | Error)[]) {
  // Passing the headers through Headers turns their names into lower case, which is why the tests
  // read "authorization" and "idempotency-key".
  const asked: { call: string; headers: Record<string, string>; body: unknown }[] = [];
  const client = new KalvioApiClient(`${ORIGIN}//`, async (url, { method, headers, body }) => {
    asked.push({
      call: `${method} ${url.replace(ORIGIN, '')}`,
      headers: Object.fromEntries(new Headers(headers)),
      body: typeof body === 'string' ? JSON.parse(body) : undefined,
    });
    // Answers are used up from the front. Once they run out, a request gets an empty object with
    // status 200, so a test lists just the answers it cares about.
    const answer = answers.shift() ?? Response.json({});
    // A thrown error plays a connection that failed before any response came.
    if (answer instanceof Error) throw answer;
    return answer;
  });
  return { client, asked };
}

/** The store's part: it renews "old" as "new". */
function sessionHooks(isAccessTokenExpiringSoon = false) {
  return {
    isAccessTokenExpiringSoon: () => isAccessTokenExpiringSoon,
    refreshAccessToken: vi.fn<AuthInterceptor['refreshAccessToken']>(async () => 'new'),
  };
}

/**
 * A function, not a constant, because the body of a Response can be read only once and each
 * request needs its own.
 */
const refused = () => Response.json({ error: 'Sign in again' }, { status: 401 });
/**
 * Gives one entry per request, undefined for an unsigned one, so the list shows the number and
 * order of requests as well as their tokens.
 */
const tokensOf = (asked: { headers: Record<string, string> }[]) =>
  asked.map(({ headers }) => headers.authorization);

// The void keeps the call's result from vitest, which would take a function returned by beforeEach
// as a clean-up step.
beforeEach(() => void syncI18nLocale('EN'));
afterEach(() => void vi.useRealTimers());

describe('an answer', () => {
  const interrupted = 'Server response was interrupted or incomplete';
  // With this content type the answer does not claim to be JSON, so a page with status 200 counts
  // as interrupted on account of the request's path alone.
  const html = { headers: { 'Content-Type': 'text/html' } };

  // The value 0 is a valid answer because the reader compares the body with null instead of
  // testing its truth. A 409 becomes a conflict when serverVersion is a number or syncScopeId is a
  // string, so the text "12" leaves it an ordinary error. The server's time is read more
  // leniently: "5" becomes 5, and a missing one 0.
  it.each([
    ['204', new Response(null, { status: 204 }), { ok: true, status: 204, data: {} }],
    ['any JSON value', Response.json(0), { ok: true, status: 200, data: 0 }],
    ['nothing', new Response(' '), { ok: false, kind: 'network', message: interrupted }],
    ['null', Response.json(null), { ok: false, kind: 'network', message: interrupted }],
    ['half a body', new Response('{"user":'), { ok: false, kind: 'network', message: interrupted }],
    ['a page', new Response('<html>', html), { ok: false, kind: 'network', message: interrupted }],
    [
      'a page in place of an error',
      new Response('<html>', { status: 502, ...html }),
      { ok: false, kind: 'server', status: 502, code: 'HTTP_502', message: 'Server error (502)' },
    ],
    [
      'an error in its own words',
      Response.json({ code: 'INVITE_EXPIRED', error: 'Too late' }, { status: 410 }),
      { ok: false, kind: 'server', status: 410, code: 'INVITE_EXPIRED', message: 'Too late' },
    ],
    [
      'a list in place of an error',
      Response.json([1], { status: 403 }),
      { ok: false, kind: 'server', status: 403, code: 'HTTP_403', message: 'Server error (403)' },
    ],
    [
      'a version conflict',
      Response.json({ serverVersion: 12, state: { members: [] } }, { status: 409 }),
      {
        ok: false,
        kind: 'server',
        status: 409,
        code: 'SYNC_CONFLICT',
        message: 'The server has a newer version than this device',
        conflict: { serverVersion: 12, state: { members: [] }, serverTimeEpochMs: 0 },
      },
    ],
    [
      'another scope',
      Response.json(
        { code: 'SYNC_SCOPE_CHANGED', error: 'Moved', syncScopeId: 'group:1', serverTimeEpochMs: '5' },
        { status: 409 },
      ),
      {
        ok: false,
        kind: 'server',
        status: 409,
        code: 'SYNC_SCOPE_CHANGED',
        message: 'Moved',
        conflict: { serverVersion: 0, syncScopeId: 'group:1', serverTimeEpochMs: 5 },
      },
    ],
    [
      'a 409 of another kind',
      Response.json({ serverVersion: '12' }, { status: 409 }),
      { ok: false, kind: 'server', status: 409, code: 'HTTP_409', message: 'Server error (409)' },
    ],
    [
      'an error without a message',
      new Error(),
      { ok: false, kind: 'network', message: 'No connection to the server' },
    ],
    [
      'an error with one',
      new Error('Proxy refused'),
      { ok: false, kind: 'network', message: 'Proxy refused' },
    ],
  ])('of %s', async (_, answer, expected) => {
    const { client } = clientOf(answer);
    // toEqual ignores keys whose value is undefined, so the rows can leave out retryAfterSeconds
    // and the absent fields of a conflict.
    expect(await client.getFamilyOverview('token')).toEqual(expected);
  });

  // A number in the body wins over the header, even 0. From the header, "30" gives 30, while a
  // date becomes NaN and an empty text 0, and both of these end as undefined.
  it.each([
    [undefined, '30', 30],
    [0, '30', 0],
    [undefined, 'Fri, 31 Dec 2027 23:59:59 GMT', undefined],
    [undefined, '', undefined],
  ])(
    'says how long to wait: %j in the body, %j in the header',
    async (retryAfterSeconds, header, expected) => {
      // JSON leaves out a field that is undefined, so in those rows the body has no waiting time
      // at all.
      const answer = Response.json(
        { retryAfterSeconds },
        { status: 429, headers: { 'Retry-After': header } },
      );
      const { client } = clientOf(answer);
      expect(await client.startEmailOtp('anna@example.org')).toEqual({
        ok: false,
        kind: 'server',
        status: 429,
        code: 'HTTP_429',
        message: 'Server error (429)',
        retryAfterSeconds: expected,
      });
    },
  );
});

describe('a signed request', () => {
  // Three refusals are prepared though two are used: a wrong third attempt would show up as a
  // third token.
  it('is repeated once with the new token, and the second refusal stands', async () => {
    const { client, asked } = clientOf(refused(), refused(), refused());
    const hooks = sessionHooks();
    client.configureAuthInterceptor(hooks);
    expect(await client.renameFamily('old', 'We')).toMatchObject({ status: 401, message: 'Sign in again' });
    expect(tokensOf(asked)).toEqual(['Bearer old', 'Bearer new']);
    // The repeat must carry the same body as the first attempt, not just the new token.
    expect(asked[1].body).toEqual({ name: 'We' });
    // After a 401 the refused token is handed to the renewal; a renewal made beforehand passes
    // none.
    expect(hooks.refreshAccessToken.mock.calls).toEqual([['old']]);
  });

  it('takes a new token first when the old one runs out, before its own time does', async () => {
    vi.useFakeTimers();
    const { client, asked } = clientOf();
    const hooks = sessionHooks(true);
    // The renewal takes 20 seconds, longer than the default time-out of 15. The request still
    // succeeds because its timer starts only when the sending does.
    hooks.refreshAccessToken.mockImplementation(
      () => new Promise((resolve) => setTimeout(() => resolve('new'), 20_000)),
    );
    client.configureAuthInterceptor(hooks);
    const answer = client.getMe('old');
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await answer).toMatchObject({ ok: true });
    expect(tokensOf(asked)).toEqual(['Bearer new']);
  });

  // The renewal is asked twice here, before sending and after the 401. Null falls back to the old
  // token, and "old" equals the one just refused, so neither leads to a second request and the
  // first 401 is the result.
  it.each([null, 'old'])('is not repeated when the renewal gives %j', async (token) => {
    const { client, asked } = clientOf(refused());
    const hooks = sessionHooks(true);
    hooks.refreshAccessToken.mockResolvedValue(token);
    client.configureAuthInterceptor(hooks);
    expect(await client.getMe('old')).toMatchObject({ status: 401, code: 'HTTP_401' });
    expect(tokensOf(asked)).toEqual(['Bearer old']);
  });

  it('goes on with the old token when a renewal fails beforehand, and ends when it fails afterwards', async () => {
    const { client, asked } = clientOf(refused());
    const hooks = sessionHooks(true);
    hooks.refreshAccessToken.mockRejectedValue(new Error('No room'));
    client.configureAuthInterceptor(hooks);
    // The first failure is swallowed and the old token sent. The second one happens after the 401
    // and replaces it, so the caller sees a network failure with the renewal's own message.
    expect(await client.getMe('old')).toEqual({ ok: false, kind: 'network', message: 'No room' });
    expect(tokensOf(asked)).toEqual(['Bearer old']);
  });

  it('without a token, or about the token itself, is never renewed', async () => {
    const { client, asked } = clientOf(refused(), refused(), refused());
    // The hooks report a token about to expire and each answer is a 401, so both occasions for a
    // renewal are there and must be passed over.
    const hooks = sessionHooks(true);
    client.configureAuthInterceptor(hooks);
    await client.previewFamilyInvite('FAM-1');
    await client.refreshToken('refresh');
    await client.logout('refresh');
    expect(tokensOf(asked)).toEqual([undefined, undefined, undefined]);
    expect(hooks.refreshAccessToken).not.toHaveBeenCalled();
  });
});

it('renews the session by one request, whoever asks meanwhile', async () => {
  const tokens = { accessToken: 'a', refreshToken: 'r', expiresAtEpochMs: 1 };
  const { client, asked } = clientOf(Response.json(tokens));
  // Both calls start before either is answered. The second shares the first one's request, so its
  // missing device name and attempt id do not matter.
  const answers = await Promise.all([
    client.refreshToken('r0', 'Phone', ' ref_1 '),
    client.refreshToken('r0'),
  ]);
  expect(answers).toEqual([answers[0], answers[0]]);
  expect(answers[0]).toMatchObject({ data: tokens });
  // Once the shared request has settled, another token leads to a request of its own.
  await client.refreshToken('r1');
  expect(asked.map(({ body }) => body)).toEqual([
    { refreshToken: 'r0', deviceName: 'Phone', attemptId: 'ref_1' },
    { refreshToken: 'r1', deviceName: '' },
  ]);
  // The attempt id travels trimmed, and the same in the header as in the body.
  expect(asked[0].headers['idempotency-key']).toBe('ref_1');
});

it('gives up when the server takes too long, also in the middle of its answer', async () => {
  vi.useFakeTimers();
  // Settles only by rejecting when the signal aborts, so nothing but the time-out can end the
  // request.
  const silent: (signal: AbortSignal) => Promise<never> = (signal) =>
    new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  const neverAnswers = new KalvioApiClient(ORIGIN, (_, { signal }) => silent(signal!));
  // Here the response arrives at once but reading its text hangs, which shows that the timer keeps
  // running until the body is read.
  const neverEnds = new KalvioApiClient(ORIGIN, async (_, { signal }) =>
    Object.assign(new Response(), { text: () => silent(signal!) }),
  );
  const settled = vi.fn();
  const answers = [neverAnswers.checkHealth(), neverEnds.checkHealth()];
  for (const answer of answers) answer.then(settled);
  // The health check has a limit of 8000 ms, shorter than the default: at 7999 nothing has
  // settled, and one more millisecond ends both.
  await vi.advanceTimersByTimeAsync(7999);
  expect(settled).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  // The abort reason is an error without a message, so the app's own words are filled in.
  const message = 'No connection to the server';
  expect(await Promise.all(answers)).toEqual(answers.map(() => ({ ok: false, kind: 'network', message })));
});

it('asks nothing of the reserved example address that a build without a server has', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  const noConnection = { ok: false, kind: 'network', message: 'No connection to the server' };
  expect(await new KalvioApiClient('https://kalvio.example').checkHealth()).toEqual(noConnection);
  // Both addresses give the same result, so only the number of fetch calls tells a blocked request
  // from a failed one.
  expect(fetch).not.toHaveBeenCalled();
  // In this address ".example" is followed by another label, so it is not the reserved name and
  // fetch is called. The platform's "Failed to fetch" is dropped for the app's own message.
  expect(await new KalvioApiClient('https://kalvio.example.org', platformTransport).checkHealth()).toEqual(
    noConnection,
  );
  expect(fetch).toHaveBeenCalledOnce();
  fetch.mockRestore();
});

// Sharing a renewal depends on the refresh token: two different ones asked for at the same moment
// make two requests, and each caller gets the answer to its own.
it('does not answer the renewal of one token with that of another', async () => {
  const { client } = clientOf(Response.json({ accessToken: 'anna' }), Response.json({ accessToken: 'ben' }));
  expect(await Promise.all([client.refreshToken('of-anna'), client.refreshToken('of-ben')])).toMatchObject([
    { data: { accessToken: 'anna' } },
    { data: { accessToken: 'ben' } },
  ]);
});
