import { expect, it, vi } from 'vitest';
import { randomUuid, sha256 } from './index';

it('makes random UUIDs in the standard form', () => {
  const uuids = Array.from({ length: 50 }, randomUuid);
  for (const uuid of uuids)
    expect(uuid).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(new Set(uuids.map((uuid) => uuid.slice(0, 8))).size).toBe(50);
});

it('digests text, and says what a page without HTTPS lacks', async () => {
  expect(Buffer.from(await sha256('abc')).toString('hex')).toMatch(/^ba7816bf8f01cfea.*f20015ad$/);
  vi.stubGlobal('crypto', {});
  await expect(sha256('abc')).rejects.toThrow('secure page');
  vi.unstubAllGlobals();
});
