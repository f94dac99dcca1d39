import { expect, it } from 'vitest';
import { aMember, aSnapshot } from '../../tests/fixtures/smallFamily';
import {
  accountKeyFor,
  canStoreViewerManageMember,
  loadLocalAchievementsMap,
  loadLocalTodayFocus,
  resolveStoreViewer,
} from './storeHelpers';
import { aSession } from './testing/aSession';
import { createMemorySecureStorage } from './testing/memorySecureStorage';

it('names the account only while somebody is signed in', () => {
  const session = aSession();
  expect(accountKeyFor({ authMode: 'authenticated', session })).toBe('user_anna');
  expect(accountKeyFor({ authMode: 'local-only', session })).toBe('local');
  expect(accountKeyFor({ authMode: 'authenticated', session: { ...session, userId: '' } })).toBe('local');
});

it("takes the server's profile for the user's identity, before the session", () => {
  const ben = aMember({
    id: 'ben',
    accountUserId: 'user_ben',
    role: 'MEMBER_WITH_DEVICE',
    isCurrentUser: false,
  });
  const members = [aMember({ accountUserId: 'user_anna' }), ben];
  const me = { user: { id: 'user_ben', email: '', displayName: '' } };
  const state = { snapshot: aSnapshot({ members }), session: aSession(), me };
  expect(resolveStoreViewer(state)).toBe(ben);
  expect(canStoreViewerManageMember(state, 'member_anna')).toBe(false);
  expect(canStoreViewerManageMember(state, 'unknown')).toBe(true);
  expect(canStoreViewerManageMember({ ...state, snapshot: aSnapshot({ members: [] }) }, 'ben')).toBe(true);
});

it.each([
  ['', 'MY_CARE', []],
  ['not JSON', 'MY_CARE', []],
  ['null', 'MY_CARE', []],
  ['{"preset":"ALL"}', 'MY_CARE', []],
  ['{"preset":"CUSTOM","customMemberIds":[7,"member_anna"]}', 'CUSTOM', ['member_anna']],
  ['{"preset":"ONLY_ME","customMemberIds":"member_anna"}', 'ONLY_ME', []],
])('reads the stored focus %j', async (text, preset, customMemberIds) => {
  const storage = createMemorySecureStorage();
  await storage.savePreference('today_focus_local', text);
  const focus = await loadLocalTodayFocus(storage, 'local');
  expect(focus).toEqual({ preset, customMemberIds });
});

it('starts without achievements where the stored ones cannot be read', async () => {
  const storage = createMemorySecureStorage();
  await storage.savePreference('kalvio_achievements_v1', '[broken');
  expect(await loadLocalAchievementsMap(storage)).toEqual({});
});
