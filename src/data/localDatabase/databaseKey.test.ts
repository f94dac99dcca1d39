import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { inTime } from '../../../tests/fixtures/inTime';
import { secureItems, secureStore } from '../../../tests/fixtures/memorySecureStore';
import { bytesToHexLower, createDatabaseKeys } from './databaseKey';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));

const PRIMARY = 'kalvio_db_key_v1';
const BACKUP = 'kalvio_db_key_v1_bak';
const key = 'ab'.repeat(32);
const otherKey = 'cd'.repeat(32);

beforeEach(() => {
  vi.useFakeTimers();
  secureItems.clear();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('the database key', () => {
  it('is made once and stands in both slots', async () => {
    const keys = createDatabaseKeys();
    const [first, second] = await Promise.all([keys.getOrCreateDatabaseKey(), keys.getOrCreateDatabaseKey()]);
    expect(first).toEqual({ keyHex: expect.stringMatching(/^[0-9a-f]{64}$/), created: true });
    expect(second).toEqual({ keyHex: first.keyHex, created: false });
    expect([...secureItems]).toEqual([
      [PRIMARY, first.keyHex],
      [BACKUP, first.keyHex],
    ]);
  });

  it.each([
    ['a lost primary', { [BACKUP]: key }, key, { [PRIMARY]: key, [BACKUP]: key }],
    ['a lost backup', { [PRIMARY]: key }, key, { [PRIMARY]: key, [BACKUP]: key }],
    ['a damaged backup', { [PRIMARY]: key, [BACKUP]: 'x' }, key, { [PRIMARY]: key, [BACKUP]: key }],
    [
      'two different keys',
      { [PRIMARY]: key, [BACKUP]: otherKey },
      key,
      { [PRIMARY]: key, [BACKUP]: otherKey },
    ],
    [
      'upper case and blanks',
      { [PRIMARY]: ` ${key.toUpperCase()}\n`, [BACKUP]: key },
      key,
      { [PRIMARY]: ` ${key.toUpperCase()}\n`, [BACKUP]: key },
    ],
  ])('survives %s', async (_, slots, keyHex, slotsAfter) => {
    for (const [name, value] of Object.entries(slots)) secureItems.set(name, value);
    expect(await inTime(createDatabaseKeys().getOrCreateDatabaseKey())).toEqual({ keyHex, created: false });
    expect(Object.fromEntries(secureItems)).toEqual(slotsAfter);
  });

  it('is never replaced because a slot cannot be read', async () => {
    const keys = createDatabaseKeys();
    secureItems.set(PRIMARY, key);
    const read = vi.spyOn(secureStore, 'get').mockImplementation(async (name) => {
      if (name === PRIMARY) throw new Error('key store busy');
      return null;
    });
    await expect(inTime(keys.getOrCreateDatabaseKey())).rejects.toThrow(
      'Transient hardware Keystore/Keychain error',
    );
    expect([...secureItems]).toEqual([[PRIMARY, key]]);
    read.mockRestore();
    expect(await keys.getOrCreateDatabaseKey()).toEqual({ keyHex: key, created: false });
  });

  it('needs one slot that takes it', async () => {
    const keys = createDatabaseKeys();
    const write = vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('full'));
    await expect(inTime(keys.getOrCreateDatabaseKey())).rejects.toThrow('Failed to store SQLCipher key');
    await expect(inTime(keys.rotateDatabaseKey())).rejects.toThrow('Failed to persist rotated SQLCipher key');
    for (let tries = 0; tries < 3; tries++) write.mockRejectedValueOnce(new Error('full'));
    write.mockImplementation(async (name, value) => void secureItems.set(name, value));
    const { keyHex, created } = await inTime(keys.getOrCreateDatabaseKey());
    expect(created).toBe(true);
    expect([...secureItems]).toEqual([[BACKUP, keyHex]]);
  });

  it('is replaced by a rotation and gone after a wipe', async () => {
    secureItems.set(PRIMARY, key);
    const keys = createDatabaseKeys();
    const rotated = await keys.rotateDatabaseKey();
    expect(rotated).not.toBe(key);
    expect(await keys.getOrCreateDatabaseKey()).toEqual({ keyHex: rotated, created: false });
    await keys.wipeDatabaseKey();
    expect(secureItems.size).toBe(0);
    expect((await keys.getOrCreateDatabaseKey()).created).toBe(true);
  });
});

it('writes bytes as digits', () => {
  expect(bytesToHexLower(Uint8Array.of(0, 15, 16, 255))).toBe('000f10ff');
});
