import { todayIso } from '@/core/dates';
import { parseJson } from '@/core/parseJson';
import type { TextKey } from '@/core/textKeys';
import { type TextOptions, tCore } from '@/core/texts';
import type { FamilyOverview, FamilyReminder } from '@/data/server/types';
import type { SecureSessionStorage } from '@/data/session/types';
import { canViewerEditCabinetMedicine, canViewerMarkSlot } from '@/domain/members/access';
import { type MemberIdentity, resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { NewOutboxMutation } from '@/domain/records/outbox';
import type { AchievementUnlockMap } from '@/domain/records/snapshot';
import { DEFAULT_TODAY_FOCUS, type TodayFocusConfig } from '@/domain/records/todayFocus';
import type { StoreData } from './storeState';

export const PENDING_INVITE_PREF_KEY = 'pending_invite_token_v1';
export const ACHIEVEMENTS_PREF_KEY = 'kalvio_achievements_v1';

/** The data of a device that nobody has signed in on stands under this key. */
export const LOCAL_ACCOUNT_KEY = 'local';

type SignedIn = Pick<StoreData, 'authMode' | 'session'>;
type ViewerState = Pick<StoreData, 'snapshot' | 'session' | 'me'>;

/** Under this key stands everything that is saved for the present user. */
export function accountKeyFor({ authMode, session }: SignedIn): string {
  return (authMode === 'authenticated' && session?.userId) || LOCAL_ACCOUNT_KEY;
}

/** Gives the access token with which the server can be asked, or null when nobody is signed in. */
export function accessTokenOf({ authMode, session }: SignedIn): string | null {
  return (authMode === 'authenticated' && session?.accessToken) || null;
}

/** On a new device the account's family is still to come from the server. */
export function isFamilyToCome({ authMode, lastSyncedMs }: Pick<StoreData, 'authMode' | 'lastSyncedMs'>) {
  return authMode === 'authenticated' && lastSyncedMs === null;
}

/** Before its first pass a new device has nothing that could be called synchronised. */
export function shownSyncStatus(state: Pick<StoreData, 'authMode' | 'lastSyncedMs' | 'syncStatus'>) {
  return state.syncStatus === 'idle' && isFamilyToCome(state) ? 'syncing' : state.syncStatus;
}

/** What is known of the signed-in user: the server's profile comes before the session. */
export function identityOf({ me, session }: Pick<StoreData, 'me' | 'session'>): MemberIdentity | undefined {
  if (!me && !session) return undefined;
  return {
    userId: me?.user.id || session?.userId || null,
    email: me?.user.email || session?.email || null,
    displayName: me?.user.displayName || session?.displayName || null,
  };
}

export function resolveStoreViewer(state: ViewerState): FamilyMember | undefined {
  return resolveCurrentUserMember(state.snapshot.members, identityOf(state));
}

export function isStoreViewerOrganizer(state: ViewerState): boolean {
  const viewer = resolveStoreViewer(state);
  return !viewer || viewer.role === 'ORGANIZER';
}

/** Whether the user may act for the member: manage his courses, intakes, events and weights. */
export function canStoreViewerManageMember(state: ViewerState, memberId: string | null | undefined): boolean {
  const member = state.snapshot.members.find(({ id }) => id === memberId);
  return canViewerMarkSlot(resolveStoreViewer(state), member);
}

/** Without a medicine the question is whether he may add one. */
export function canStoreViewerEditCabinet(state: ViewerState, medicine: CabinetMedicine | null): boolean {
  return canViewerEditCabinetMedicine(resolveStoreViewer(state), medicine, state.snapshot.familySettings);
}

export function storeText(key: TextKey<'store'>, values?: Omit<TextOptions<'store'>, 'ns'>): string {
  return tCore(key, { ...values, ns: 'store' });
}

export function isDateText(text: string | null | undefined): text is string {
  return /^\d{4}-\d{2}-\d{2}$/.test(text ?? '');
}

/** Gives the day that people mean by "today": until three in the morning it is still the one that ended at midnight. */
export function wakingDayIso(atMs = Date.now()): string {
  return todayIso(atMs - 3 * 3_600_000);
}

/**
 * Gives the day to which an intake taken now belongs. An app left open overnight still shows yesterday: who
 * chose that day as today means today. So does whoever marks last evening's intakes after midnight, and gives one.
 */
export function asNeededDateOf(
  {
    selectedDateIso,
    selectedDateChosenOnIso,
  }: Pick<StoreData, 'selectedDateIso' | 'selectedDateChosenOnIso'>,
  today: string,
): string {
  return [selectedDateChosenOnIso, wakingDayIso()].includes(selectedDateIso) ? today : selectedDateIso;
}

/** Gives the family's nudges: the recent ones or, from a server that sends none of these, the unread ones. */
export function familyRemindersOf({ recentReminders, unreadReminders }: FamilyOverview): FamilyReminder[] {
  return recentReminders?.length ? recentReminders : (unreadReminders ?? []);
}

/** What an action says of its change. The payload's keys keep their order. */
export function mutationOf(
  entityType: SyncEntityType,
  entityId: string,
  operation: string,
  payload: object = {},
): NewOutboxMutation {
  return { entityType, entityId, operation, payloadJson: JSON.stringify(payload) };
}

/** Gives the unlocks that this device has recorded, of every account used on it. */
export async function loadLocalAchievementsMap(storage: SecureSessionStorage): Promise<AchievementUnlockMap> {
  const stored = parseObject(await storage.readPreference(ACHIEVEMENTS_PREF_KEY).catch(() => null));
  return Object.fromEntries(
    Object.entries(stored).filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
  );
}

/** Of the invitation that the account's user has accepted, until its answer is here. */
export function acceptedInvitePrefKey(accountKey: string): string {
  return `accepted_invite_${accountKey}`;
}

export function todayFocusPrefKey(accountKey: string): string {
  return `today_focus_${accountKey}`;
}

/** Gives the account's choice of whose intakes Today shows, or the default when he made none. */
export async function loadLocalTodayFocus(
  storage: SecureSessionStorage,
  accountKey: string,
): Promise<TodayFocusConfig> {
  const text = await storage.readPreference(todayFocusPrefKey(accountKey)).catch(() => null);
  const { preset, customMemberIds } = parseObject(text);
  if (preset !== 'ONLY_ME' && preset !== 'MY_CARE' && preset !== 'CUSTOM') return DEFAULT_TODAY_FOCUS;
  const ids: unknown[] = Array.isArray(customMemberIds) ? customMemberIds : [];
  return { preset, customMemberIds: ids.filter((id) => typeof id === 'string') };
}

/** An absent, damaged or foreign text reads as an empty object. */
function parseObject(text: string | null): Record<string, unknown> {
  const value = parseJson(text);
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? { ...value } : {};
}
