import { tCore } from '@/core/texts';
import type { AcceptedInviteOverview, FamilyOverview } from '@/data/server/types';
import { createEmptyDeltaSyncMeta } from '@/data/sync/deltaMeta';
import { extractFamilyInviteToken } from '@/domain/cabinet/codes';
import { withPrivateShoppingOf } from '@/domain/cabinet/privateShopping';
import { findMemberOfAccount } from '@/domain/members/accountBinding';
import { mergeAchievementUnlockMaps } from '@/domain/members/achievements';
import {
  isSyntheticAccountEmail,
  type MemberIdentity,
  rebindSnapshotToCurrentUser,
  reconcileFamilySnapshotWithCloudMembers,
  resolveCurrentUserMember,
} from '@/domain/members/memberIdentity';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import type { FamilyMember } from '@/domain/records/member';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { DEFAULT_TODAY_FOCUS } from '@/domain/records/todayFocus';
import { mergeDualSyncSnapshots } from '@/domain/records/vaultSplit';
import { settled } from '../inBackground';
import { createOutboxMutation } from '../saving/persistenceQueue';
import { accountIdentityOf } from '../session/accountIdentity';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, mutationOf, resolveStoreViewer, storeText, todayFocusPrefKey } from '../storeHelpers';
import type { FamilyActions, InviteAcceptance, StoreData } from '../storeState';
import { forgetAcceptedInvite, readAcceptedInvite, rememberAcceptedInvite } from '../sync/acceptedInvite';
import { movedInto, rowsOfBrought, withOwnHidden, withOwnShown } from '../sync/movedInto';
import { type PulledFamily, pullWholeFamily } from '../sync/pulledFamily';
import { catchUp, findWhyUnheard } from '../sync/sendUnsentChanges';
import { ownSettingsOf, withPendingChanges } from '../sync/syncFamily';
import { isScopeOf } from './familyScope';

/*
 * Joining and leaving a family put another family's data in the place of this one's.
 *
 * 1. Nothing begins before the server was heard.
 * 2. What is the user's own leaves the old family by way of his vault, which goes with him. An outdated copy would wait
 *    for his return.
 * 3. Then the session epoch is raised: whatever is under way for the old family ends without an effect.
 * 4. No synchronisation starts until the new family is there.
 * 5. Changes that the server has not seen are dropped, but for those of what is his own.
 * 6. The new family is pulled whole. Without an answer it starts from what is known, and the next
 *    synchronisation brings the rest.
 */

/** The user signed out, or another one in, while the family was being changed. */
class SessionChanged extends Error {}

interface NewFamily {
  snapshot: AppSnapshot;
  /** Who the user is in it. */
  member: FamilyMember | undefined;
  syncScopeId: string;
  pulled: PulledFamily | null;
  outbox: OutboxMutation[];
}

interface Transition {
  userId: string;
  accessToken: string;
  /** Ends the transition when the session has changed during the work. */
  inSession<Result>(work: Promise<Result>): Promise<Result>;
}

export function createFamilyTransitions(
  store: StoreContext,
): Pick<FamilyActions, 'acceptFamilyInvite' | 'leaveFamilyGroup'> {
  const { get, set, server, storage, secureStorage, memory, currentSessionEpoch } = store;

  /** Gives null when the session ended before the work did. */
  async function changeFamily<Result>(
    work: (transition: Transition) => Promise<Result>,
  ): Promise<Result | null> {
    const formerEpoch = currentSessionEpoch();
    // Raised in the middle of these, the epoch would drop renewed tokens and changes not yet saved.
    if (get().session?.expiresAtEpochMs) await store.refreshSessionSingleFlight();
    await store.diskQueueSettled();
    const { session } = get();
    const accessToken = accessTokenOf(get());
    if (formerEpoch !== currentSessionEpoch() || !session || !accessToken) return null;

    const epoch = store.bumpSyncSessionEpoch();
    memory.isFamilyTransition = true;
    if (get().syncStatus === 'syncing') set({ syncStatus: 'idle' });
    try {
      return await work({
        userId: session.userId,
        accessToken,
        async inSession(waiting) {
          const result = await waiting;
          if (epoch !== currentSessionEpoch()) throw new SessionChanged();
          return result;
        },
      });
    } catch (error) {
      if (error instanceof SessionChanged) return null;
      throw error;
    } finally {
      // Once the session has changed, the mark may be that of the next user's own transition.
      if (epoch === currentSessionEpoch()) memory.isFamilyTransition = false;
    }
  }

  /** Hides what is the user's own, or shows it again when he stays after all. */
  async function changeOwn(changed: AppSnapshot): Promise<void> {
    const { medications, cabinetMedicines } = get().snapshot;
    const courses = changed.medications.filter((course) => !medications.includes(course));
    const medicines = changed.cabinetMedicines.filter((medicine) => !cabinetMedicines.includes(medicine));
    const mutations = [
      ...courses.map(({ id, visibility = null }) => mutationOf('medication', id, 'UPDATE', { visibility })),
      ...medicines.map(({ id }) => mutationOf('cabinet_medicine', id, 'UPDATE')),
    ];
    await Promise.all(mutations.map((mutation) => store.persistAndQueue(changed, mutation)));
  }

  /** Gives the way back, for who stays after all. */
  async function moveOwnIntoVault(): Promise<() => Promise<void>> {
    const former = get().snapshot;
    const ownId = resolveStoreViewer(get())?.id ?? '';
    const stay = () => changeOwn(withOwnShown(get().snapshot, former));
    if (!former.medications.some(({ memberId }) => memberId === ownId)) return stay;
    // Who organizes others may not go, and they would lose sight of his medicines for nothing.
    const overview = await server.getFamilyOverview(accessTokenOf(get()) ?? '');
    if (!overview.ok || isOrganizerOfOthers(overview.data, get().session?.userId)) return stay;

    await changeOwn(withOwnHidden(get().snapshot, ownId));
    // What his other devices have deleted must not come back with him.
    await catchUp(get);
    return stay;
  }

  function dropStoredOutbox(userId: string): Promise<void> {
    const ids = get().outbox.map(({ clientMutationId }) => clientMutationId);
    return settled(() => storage.removeOutboxIds(userId, ids));
  }

  const pull = ({ inSession }: Transition) => inSession(pullWholeFamily(server, accessTokenOf(get()) ?? ''));

  async function moveInto(family: NewFamily, { userId, inSession }: Transition): Promise<void> {
    const { pulled, syncScopeId } = family;
    const focusKey = todayFocusPrefKey(userId);
    await inSession(
      settled(() => secureStorage.savePreference(focusKey, JSON.stringify(DEFAULT_TODAY_FOCUS))),
    );

    const present = movedInto(family.snapshot, get());
    const outbox = [...present.outbox, ...rowsOfBrought(present, family.snapshot), ...family.outbox];
    const snapshot = withPendingChanges(present, family.snapshot, outbox);
    const accountState = {
      snapshot: withPrivateShoppingOf(get().snapshot, snapshot),
      serverVersion: pulled?.serverVersion ?? 0,
      syncScopeId,
      deltaMeta: createEmptyDeltaSyncMeta(),
      lastSyncedMs: pulled ? Date.now() : null,
    };
    const epoch = currentSessionEpoch();
    const moved = store.enqueueDiskPersist(epoch, async () => {
      await dropStoredOutbox(userId);
      await storage.saveChanges(userId, outbox, accountState);
      if (epoch !== currentSessionEpoch()) return;
      // Within the task, so that a save behind it already finds the new family.
      store.rememberStoredOutbox(outbox);
      set({
        ...accountState,
        privateServerVersion: pulled?.privateServerVersion ?? 0,
        outbox,
        todayFocus: DEFAULT_TODAY_FOCUS,
        todayQuickFilter: 'FOCUS',
        selectedMemberFilterId: null,
        syncStatus: pulled ? 'synced' : 'idle',
        syncError: null,
      });
    });
    await inSession(moved);
    get().ensureSlotsForDate(get().selectedDateIso);
    store.syncLocalAlarmsForState(get().snapshot);

    memory.isFamilyTransition = false;
    if (outbox.length > 0 || !pulled) await inSession(settled(() => get().syncNow()));
  }

  return {
    async acceptFamilyInvite(codeOrLink) {
      const token = extractFamilyInviteToken(codeOrLink);
      if (!token) return { ok: false, message: storeText('main.enterInviteCode') };
      if (!accessTokenOf(get())) return { ok: false, status: 401, message: storeText('main.signInToJoin') };

      // He may be in a family already, by an earlier one whose answer was lost, or by this one on another device.
      const waiting = (await readAcceptedInvite(store)) ?? '';
      await rememberAcceptedInvite(store, waiting || token);
      const unheard = await findWhyUnheard(store);
      if (unheard !== null) {
        await rememberAcceptedInvite(store, waiting);
        return { ok: false, message: unheard };
      }

      const formerScopeId = get().syncScopeId;
      const stay = await moveOwnIntoVault();
      await rememberAcceptedInvite(store, token);
      const joined = await changeFamily(async (transition): Promise<InviteAcceptance> => {
        const { accessToken, inSession } = transition;
        const answer = await inSession(server.acceptFamilyInvite(accessToken, token));
        if (!answer.ok) {
          const { message } = answer;
          if (answer.kind === 'network') return { ok: false, message };
          if (answer.status < 500) await forgetAcceptedInvite(store);
          return { ok: false, status: answer.status, code: answer.code, message };
        }
        const overview = answer.data;
        get().setPendingInviteToken(null);
        await inSession(settled(() => get().refreshProfileMe()));
        const pulled = await pull(transition);
        const family = joinedFamily(get(), overview, token, pulled);
        await moveInto(family, transition);
        await forgetAcceptedInvite(store);
        await inSession(settled(() => get().unlockAchievement('family_access_configured')));
        // A family that was never sent has no name on the server.
        const groupName = overview.group.name || family.snapshot.spaceName;
        return { ok: true, groupName, member: family.member ?? null, overview };
      });
      if (joined && (!joined.ok || isScopeOf(joined.overview, formerScopeId))) await stay();
      return joined ?? { ok: false, status: 401, message: storeText('main.sessionExpiredSignInAgain') };
    },

    async leaveFamilyGroup() {
      if (!accessTokenOf(get())) return { ok: false, error: storeText('main.leaveFamilyCloudOnly') };

      const unheard = await findWhyUnheard(store);
      if (unheard !== null) return { ok: false, error: unheard };

      const stay = await moveOwnIntoVault();
      const left = await changeFamily(async (transition) => {
        const { accessToken, inSession } = transition;
        const answer = await inSession(server.leaveFamily(accessToken));
        if (!answer.ok) {
          return { ok: false, error: answer.message || storeText('main.transferOrganizerBeforeLeave') };
        }
        const pulled = await pull(transition);
        await moveInto(familyAfterLeaving(get(), pulled), transition);
        return { ok: true };
      });
      if (left?.ok === false) await stay();
      return left ?? { ok: false };
    },
  };
}

function isOrganizerOfOthers({ group, members }: FamilyOverview, userId: string | undefined): boolean {
  return group.ownerUserId === userId && members.length > 1;
}

/** Whoever moves keeps his language, and what he has achieved. */
function joinedFamily(
  state: StoreData,
  overview: AcceptedInviteOverview,
  inviteToken: string,
  pulled: PulledFamily | null,
): NewFamily {
  const { group, acceptedInvite } = overview;
  const { language, achievementUnlocks } = state.snapshot;
  const spaceName = group.name || tCore('defaults.family');
  // Who is in the family already stays who he is, whomever the invite was made for.
  const isMemberAlready =
    isScopeOf(overview, state.syncScopeId) &&
    findMemberOfAccount(state.snapshot.members, state.session?.userId ?? '');
  const targetMemberId = isMemberAlready ? null : acceptedInvite?.targetMemberId;
  const reconciled = reconcileFamilySnapshotWithCloudMembers(
    // Without the family's data its members come from the server's list alone.
    pulled?.snapshot ?? { ...createEmptySnapshot('', spaceName, undefined, language), members: [] },
    overview,
    accountIdentityOf(state),
    { targetMemberId, joiningUserId: state.session?.userId, acceptedRole: acceptedInvite?.role },
  );
  const member = reconciled.resolvedCurrentMember;
  // The first pull binds him then: see `ownMemberIdOf`.
  const unclaimed = !pulled && targetMemberId ? { targetMemberId } : {};
  const merged = mergeDualSyncSnapshots(reconciled.snapshot, pulled?.vault, member);
  return {
    snapshot: {
      ...merged,
      ...ownSettingsOf(state.snapshot),
      achievementUnlocks: mergeAchievementUnlockMaps(achievementUnlocks, merged.achievementUnlocks),
    },
    member,
    syncScopeId: pulled?.syncScopeId ?? `group:${group.id}`,
    pulled,
    outbox: reconciled.changedMemberIds.map((memberId) =>
      createOutboxMutation(
        mutationOf('family_member', memberId, 'UPSERT', {
          memberId,
          joinedViaInvite: inviteToken,
          ...unclaimed,
        }),
      ),
    ),
  };
}

function familyAfterLeaving(state: StoreData, pulled: PulledFamily | null): NewFamily {
  const { language } = state.snapshot;
  const identity = accountIdentityOf(state);
  const bound = rebindSnapshotToCurrentUser(pulled?.snapshot ?? newFamilyOf(identity, language), identity);
  const member = resolveCurrentUserMember(bound.members, identity);
  return {
    snapshot: { ...mergeDualSyncSnapshots(bound, pulled?.vault, member), ...ownSettingsOf(state.snapshot) },
    member,
    syncScopeId: pulled?.syncScopeId ?? `solo:${identity.userId}`,
    pulled,
    outbox: [],
  };
}

/** The family of a user for whom the server holds none. */
export function newFamilyOf(
  { userId, email, displayName, avatarBase64 }: MemberIdentity,
  language: string,
): AppSnapshot {
  const mailbox = isSyntheticAccountEmail(email) ? undefined : email?.split('@')[0];
  const account = { userId: userId ?? undefined, email: email ?? undefined, avatarBase64 };
  return createEmptySnapshot(displayName || mailbox, undefined, account, language);
}
