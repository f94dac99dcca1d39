import { tCore } from '@/core/texts';
import type { FamilyOverview } from '@/data/server/types';
import { accessTokenOf } from '@/store/storeHelpers';
import { familyMarkOf, isSameFamily } from './familyOverview';
import type { GroupServices } from './groupServices';

export type TransferTarget = { targetUserId: string } | { targetEmail: string };

/** `error` is empty where there is nothing to say: nobody is signed in, or no longer the same user. */
export type TransferOutcome = { ok: true; overview: FamilyOverview } | { ok: false; error: string };

/** Asks the server to make somebody else the organizer. */
export async function transferOrganizer(
  { getState, server }: Pick<GroupServices, 'getState' | 'server'>,
  target: TransferTarget,
): Promise<TransferOutcome> {
  const asked = familyMarkOf(getState());
  const accessToken = accessTokenOf(getState());
  if (!accessToken) return { ok: false, error: '' };
  const answer = await server.transferFamilyOrganizer(accessToken, target);
  const overview = answer.ok ? answer.data : undefined;
  if (!isSameFamily(asked, familyMarkOf(getState()), overview)) return { ok: false, error: '' };
  if (answer.ok) return { ok: true, overview: answer.data };
  return { ok: false, error: answer.message || tCore('transfer.failed', { ns: 'family' }) };
}
