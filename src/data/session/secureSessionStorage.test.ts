import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { inTime } from '../../../tests/fixtures/inTime';
import { secureItems, secureStore } from '../../../tests/fixtures/memorySecureStore';
import { mapSessionResponse } from './mapSessionResponse';
import { createSecureSessionStorage } from './secureSessionStorage';
import type { AuthSession } from './types';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));

const PRIMARY = 'kalvio_auth_session_v2';
const BACKUP = 'kalvio_auth_session_v2_bak';

const anna: AuthSession = {
  ...mapSessionResponse({
    user: { id: 'anna', email: 'anna@example.org', displayName: 'Anna' },
    accessToken: 'access-1',
    refreshToken: 'refresh-1',
    expiresAtEpochMs: 1000,
  }),
  avatarBase64: 'picture',
};
const stored = { ...anna, avatarBase64: '' };
const refreshed: AuthSession = {
  ...stored,
  accessToken: 'access-2',
  refreshToken: 'refresh-2',
  expiresAtEpochMs: 2000,
};
const boris: AuthSession = { ...stored, userId: 'boris', refreshToken: 'refresh-b', expiresAtEpochMs: 10 };

const envelope = (session: AuthSession, savedAtMs: number) => JSON.stringify({ v: 3, savedAtMs, session });

beforeEach(() => {
  vi.useFakeTimers({ now: 5000 });
  secureItems.clear();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('a stored session', () => {
  it('comes back after a restart, without its picture, from either entry', async () => {
    await createSecureSessionStorage().saveSession(anna);
    for (const lost of [PRIMARY, BACKUP]) {
      const text = secureItems.get(lost);
      secureItems.set(lost, 'damaged');
      expect(await inTime(createSecureSessionStorage().readSession())).toEqual(stored);
      expect(secureItems.get(lost)).toBe(text);
    }
  });

  it.each([
    ['bare, from an earlier version', JSON.stringify(anna), null, stored],
    [
      'newer than a bare one of the same expiry',
      JSON.stringify(anna),
      envelope({ ...stored, displayName: 'A.' }, 1),
      { ...stored, displayName: 'A.' },
    ],
    ['that lasts longer, though saved earlier', envelope(anna, 9), envelope(refreshed, 1), refreshed],
    ['of the user who signed in last', envelope(boris, 9), envelope(refreshed, 1), boris],
    [
      'without an expiry against one with',
      envelope({ ...stored, expiresAtEpochMs: 0 }, 9),
      envelope(anna, 1),
      stored,
    ],
    ['without a refresh token', envelope({ ...stored, refreshToken: ' ' }, 9), null, null],
  ])('%s', async (_, primary, backup, expected) => {
    secureItems.set(PRIMARY, primary);
    if (backup) secureItems.set(BACKUP, backup);
    expect(await inTime(createSecureSessionStorage().readSession())).toEqual(expected);
    if (expected) expect(secureItems.get(PRIMARY)).toContain(expected.refreshToken);
    if (expected) expect(secureItems.get(BACKUP)).toContain(expected.refreshToken);
  });

  it('keeps newer tokens when an older profile is saved after a refresh', async () => {
    const storage = createSecureSessionStorage();
    await storage.saveSession(refreshed);
    await storage.saveSession({ ...anna, displayName: 'Anna B.' });
    expect(await storage.readSession()).toEqual({ ...refreshed, displayName: 'Anna B.' });
    await storage.saveSession({ ...refreshed, expiresAtEpochMs: 500 });
    expect(await storage.readSession()).toMatchObject({ expiresAtEpochMs: 500 });
    await storage.saveSession(boris);
    expect(await storage.readSession()).toEqual(boris);
  });
});

describe('a secure store that fails', () => {
  it('is tried three times', async () => {
    const storage = createSecureSessionStorage();
    vi.spyOn(secureStore, 'set')
      .mockRejectedValueOnce(new Error('busy'))
      .mockRejectedValueOnce(new Error('busy'));
    await inTime(storage.saveSession(anna));
    expect(secureItems.get(PRIMARY)).toBe(secureItems.get(BACKUP));
  });

  it('fails the save only when no entry was written, and goes on afterwards', async () => {
    const storage = createSecureSessionStorage();
    const write = vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('locked'));
    await expect(inTime(storage.saveSession(anna))).rejects.toThrow(
      'Failed to persist encrypted session to hardware keystore',
    );
    expect(await inTime(storage.readSession())).toBeNull();
    write.mockRestore();
    await storage.saveSession(anna);
    expect(secureItems.size).toBe(2);
  });

  it('reads as absent, and never fails a preference', async () => {
    const storage = createSecureSessionStorage();
    vi.spyOn(secureStore, 'get').mockRejectedValue(new Error('locked'));
    vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('locked'));
    expect(await inTime(storage.readSession())).toBeNull();
    await inTime(storage.savePreference('key', 'value'));
    expect(await inTime(storage.readPreference('key'))).toBeNull();
  });
});

describe('signing out', () => {
  it('removes both entries, even where the store will not delete them', async () => {
    const storage = createSecureSessionStorage();
    await storage.saveSession(anna);
    vi.spyOn(secureStore, 'delete').mockRejectedValue(new Error('busy'));
    await inTime(storage.clearSession());
    expect([...secureItems.values()]).toEqual(['', '']);
    expect(await storage.readSession()).toBeNull();
    expect(await createSecureSessionStorage().readSession()).toBeNull();
  });

  it('counts in every tab, also in one that had read the session before', async () => {
    const [tab, otherTab] = [createSecureSessionStorage(), createSecureSessionStorage()];
    await tab.saveSession(anna);
    expect(await otherTab.readSession()).toEqual(stored);
    await tab.clearSession();
    expect(await otherTab.readSession()).toBeNull();
    expect(secureItems.size).toBe(0);
  });

  it('is not undone by a read that was under way', async () => {
    secureItems.set(PRIMARY, envelope(anna, 1));
    const storage = createSecureSessionStorage();
    const reading = storage.readSession();
    // The read is past the queue and waits for the store.
    await Promise.resolve();
    await Promise.all([reading, storage.clearSession()]);
    await vi.runAllTimersAsync();
    expect(secureItems.size).toBe(0);
    expect(await storage.readSession()).toBeNull();
  });

  it('is not undone by an entry that is still being repaired', async () => {
    secureItems.set(PRIMARY, envelope(anna, 1));
    vi.spyOn(secureStore, 'set').mockImplementationOnce(async (name, value) => {
      await new Promise((resolve) => setTimeout(resolve, 100));
      secureItems.set(name, value);
    });
    const storage = createSecureSessionStorage();
    await storage.readSession();
    await inTime(storage.clearSession());
    expect(secureItems.size).toBe(0);
  });
});

it('stores a preference under a name that the store allows', async () => {
  const storage = createSecureSessionStorage();
  await storage.savePreference('today_focus_user:1/a', 'MY_CARE');
  expect(secureItems.get('kalvio_pref_today_focus_user_1_a')).toBe('MY_CARE');
  expect(await storage.readPreference('today_focus_user_1_a')).toBe('MY_CARE');
});
