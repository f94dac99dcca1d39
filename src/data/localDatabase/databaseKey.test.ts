/*
 * Checks how the database key is made, repaired, reused and wiped, with the two slots held in a
 * map. Most tests compare the whole map afterwards, so a write that should not have happened shows
 * as well. Retries wait on a fake clock, and calls that may need them go through `inTime`.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { inTime } from '../../../tests/fixtures/inTime';
import { secureItems, secureStore } from '../../../tests/fixtures/memorySecureStore';
import { bytesToHexLower, createDatabaseKeys } from './databaseKey';
import { UnreadableDataError } from './unreadableData';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));

/**
 * Spelled out again, not imported: under a changed slot name, keys already stored would no longer
 * be found.
 */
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
    // The calls run one after the other in the queue. The second finds the key in memory and makes
    // none.
    const [first, second] = await Promise.all([
      keys.getOrCreateDatabaseKey(true),
      keys.getOrCreateDatabaseKey(true),
    ]);
    expect(first).toMatch(/^[0-9a-f]{64}$/);
    expect(second).toBe(first);
    expect([...secureItems]).toEqual([
      [PRIMARY, first],
      [BACKUP, first],
    ]);
  });

  // Each row gives the slots before, the key expected and the slots after. Only a slot without a
  // valid key is rewritten. Two different valid keys both stay, and the primary wins; blanks and
  // capitals are evened out on reading, not in the slot.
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
    expect(await inTime(createDatabaseKeys().getOrCreateDatabaseKey(true))).toBe(keyHex);
    expect(Object.fromEntries(secureItems)).toEqual(slotsAfter);
  });

  it('is never replaced because a slot cannot be read', async () => {
    const keys = createDatabaseKeys();
    secureItems.set(PRIMARY, key);
    // The backup is readable but empty, so no key is found. The error of the primary must still
    // prevent a new one, although `true` would permit it.
    const read = vi.spyOn(secureStore, 'get').mockImplementation(async (name) => {
      if (name === PRIMARY) throw new Error('key store busy');
      return null;
    });
    await expect(inTime(keys.getOrCreateDatabaseKey(true))).rejects.toThrow(
      'Transient hardware Keystore/Keychain error',
    );
    expect([...secureItems]).toEqual([[PRIMARY, key]]);
    read.mockRestore();
    expect(await keys.getOrCreateDatabaseKey(true)).toBe(key);
  });

  it.each([
    ['missing', {}],
    ['no key any more', { [PRIMARY]: 'x' }],
  ])('is not replaced behind the back of a file that waits for it: %s', async (_, slots) => {
    for (const [name, value] of Object.entries(slots)) secureItems.set(name, value);
    const keys = createDatabaseKeys();
    // `false` means that a file waits for its key. Damaged content counts like an empty slot here,
    // and neither is overwritten.
    await expect(keys.getOrCreateDatabaseKey(false)).rejects.toThrow(UnreadableDataError);
    expect(Object.fromEntries(secureItems)).toEqual(slots);
    // The failure was not remembered: once the key is back in either slot, the same object finds
    // it.
    secureItems.set(BACKUP, key);
    expect(await keys.getOrCreateDatabaseKey(false)).toBe(key);
  });

  it('needs one slot that takes it', async () => {
    const keys = createDatabaseKeys();
    const write = vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('full'));
    await expect(inTime(keys.getOrCreateDatabaseKey(true))).rejects.toThrow('Failed to store SQLCipher key');
    // These three refusals use up the tries for the primary slot. Later writes succeed, so the key
    // ends up in the backup alone, which is enough.
    for (let tries = 0; tries < 3; tries++) write.mockRejectedValueOnce(new Error('full'));
    write.mockImplementation(async (name, value) => void secureItems.set(name, value));
    expect([...secureItems]).toEqual([]);
    const keyHex = await inTime(keys.getOrCreateDatabaseKey(true));
    expect([...secureItems]).toEqual([[BACKUP, keyHex]]);
  });

  it('is another one after a wipe', async () => {
    secureItems.set(PRIMARY, key);
    const keys = createDatabaseKeys();
    expect(await keys.getOrCreateDatabaseKey(true)).toBe(key);
    // Must also forget the key in memory, or the next call would return the old one although both
    // slots are empty.
    await keys.wipeDatabaseKey();
    expect(secureItems.size).toBe(0);
    expect(await keys.getOrCreateDatabaseKey(true)).not.toBe(key);
  });
});

it('writes bytes as digits', () => {
  // 0 and 15 have one digit in base 16 and need a zero in front. Without it the key would come out
  // too short.
  expect(bytesToHexLower(Uint8Array.of(0, 15, 16, 255))).toBe('000f10ff');
});
