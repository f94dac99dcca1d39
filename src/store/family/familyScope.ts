import type { FamilyOverview } from '@/data/server/types';

/**
 * Whether the scope names the family that the overview describes. A family's scope changes while it stays the same
 * family: from its organizer's own to the group's when the first guest joins, and back when the last one has gone.
 */
export function isScopeOf({ group, members }: FamilyOverview, syncScopeId: string | null): boolean {
  const isAlone = members.length <= 1;
  return syncScopeId === `group:${group.id}` || (isAlone && syncScopeId === `solo:${group.ownerUserId}`);
}
