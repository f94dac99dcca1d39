import type { FamilyOverview } from '@/data/server/types';
import { isScopeOf } from '@/store/family/familyScope';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import type { StoreData } from '@/store/storeState';
import type { GroupServices } from './groupServices';

/** Whose family it is that the server was asked about. */
export interface FamilyMark {
  userId: string | null;
  syncScopeId: string | null;
}

export function familyMarkOf({
  session,
  syncScopeId,
}: Pick<StoreData, 'session' | 'syncScopeId'>): FamilyMark {
  return { userId: session?.userId ?? null, syncScopeId };
}

/**
 * Whether what was learnt then still concerns the family of now. The user may have signed out, left the family or
 * joined another one. The first synchronisation only names the family that was there before, and so does a new scope
 * that is the overview's own.
 */
export function isSameFamily(then: FamilyMark, now: FamilyMark, overview?: FamilyOverview): boolean {
  return (
    then.userId !== null &&
    then.userId === now.userId &&
    (then.syncScopeId === null ||
      then.syncScopeId === now.syncScopeId ||
      (overview !== undefined && isScopeOf(overview, now.syncScopeId)))
  );
}

/**
 * Gives what the server knows of the family group, and lets the members here follow it. Null without an answer, and
 * for one that comes too late: its people would be added to another family.
 */
export async function fetchFamilyOverview({
  getState,
  server,
}: Pick<GroupServices, 'getState' | 'server'>): Promise<FamilyOverview | null> {
  const asked = familyMarkOf(getState());
  const accessToken = accessTokenOf(getState());
  if (!accessToken) return null;
  const answer = await server.getFamilyOverview(accessToken);
  if (!answer.ok || !isSameFamily(asked, familyMarkOf(getState()), answer.data)) return null;
  inBackground(() => getState().reconcileCloudFamilyMembers(answer.data));
  return answer.data;
}
