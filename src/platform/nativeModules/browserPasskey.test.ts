import { afterEach, expect, it, vi } from 'vitest';
import { browserPasskey } from './browserPasskey';

afterEach(() => vi.unstubAllGlobals());

function answerWith(get: (options: { publicKey: unknown }) => Promise<unknown>) {
  vi.stubGlobal('PublicKeyCredential', {
    parseRequestOptionsFromJSON: (options: unknown) => ({ parsed: options }),
  });
  vi.stubGlobal('navigator', { credentials: { get } });
}

it('hands the options to the browser, bare or wrapped, and gives the credential as JSON', async () => {
  const get = vi.fn(async () => ({ toJSON: () => ({ id: 'key' }) }));
  answerWith(get);
  expect(await browserPasskey.getPasskey('{"challenge":"AA"}')).toBe('{"id":"key"}');
  expect(await browserPasskey.getPasskey('{"publicKey":{"challenge":"AA"}}')).toBe('{"id":"key"}');
  expect(get.mock.calls).toEqual(Array(2).fill([{ publicKey: { parsed: { challenge: 'AA' } } }]));
});

it.each([
  ['NotAllowedError', 'PASSKEY_CANCELLED'],
  ['SecurityError', 'PASSKEY_UNSUPPORTED'],
  ['UnknownError', 'PASSKEY_FAILED'],
])('tells a %s by the code %s, without the browser’s technical text', async (name, code) => {
  answerWith(() => Promise.reject(new DOMException('See https://www.w3.org/TR/webauthn-2', name)));
  await expect(browserPasskey.getPasskey('{}')).rejects.toMatchObject({ code, message: '' });
});
