/*
 * Serves the family requests: reading and renaming a family, inviting, joining, removing, leaving
 * and handing over the organizer's part. Membership is kept in two places, the `members` list of a
 * space and the `spaceId` of a user, and moving somebody means changing both. Handlers find the
 * caller and his space, check what can be refused, and only then change the shared `data`, so that
 * a refusal leaves nothing half done. The family's name is no field of the space: it is read from
 * the settings record in its vault.
 */
import { randomInt } from 'node:crypto';
import type { AcceptedInviteOverview, FamilyOverview } from '@/data/server/types';
import { readText } from '@/data/wire/readJson';
import { demandNoFamilyLeftBehind } from '../accounts/accountRoutes';
import { normalizeEmail } from '../accounts/emailCodes';
import type { Context } from '../context';
import { type Invite, returnToOwnSpace, type Space, spaceOf, type User } from '../data';
import { type Call, Refusal, type Routes } from '../routing';
import { scopeIdOf } from '../sync/routes';
import { findEntity, writeEntity } from '../sync/vault';
import { recentReminders } from './reminders';

/**
 * Seven days: 7 × 86,400,000 = 604,800,000 milliseconds.
 */
const INVITE_MS = 7 * 86_400_000;
/** Without signs that are easily taken for another. */
const CODE_SIGNS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

/** The family as a group of accounts. Its other data synchronises. */
export function familyRoutes({ data, origin, signedIn }: Context): Routes {
  function place(call: Call): { user: User; space: Space } {
    const { user } = signedIn(call);
    return { user, space: spaceOf(data, user) };
  }

  // Goes by `ownerUserId`, not by the role in `members`; whoever changes one must change the
  // other, as the transfer below does.
  function placeOfOrganizer(call: Call): { user: User; space: Space } {
    const { user, space } = place(call);
    if (space.ownerUserId !== user.id)
      throw new Refusal(403, 'FORBIDDEN', 'Only the family’s organizer may do this');
    return { user, space };
  }

  function findInvite(token: unknown): Invite {
    // Codes are made in capitals, so one typed in small letters or with spaces around it is still
    // found.
    const code = readText(token, '').trim().toUpperCase();
    const invite = data.invites.find((other) => other.token === code);
    if (!invite) throw new Refusal(404, 'INVITE_NOT_FOUND', 'There is no such invitation');
    return invite;
  }

  // An invitation that is both used and expired is reported as used. The limit itself counts as
  // expired: one that ends at 1000 is refused at 1000.
  function demandOpen({ expiresAtEpochMs, usedByUserId }: Invite): void {
    if (usedByUserId) throw new Refusal(409, 'INVITE_ALREADY_USED', 'This invitation has been used');
    if (expiresAtEpochMs <= Date.now())
      throw new Refusal(410, 'INVITE_EXPIRED', 'This invitation has expired');
  }

  function overviewFor(user: User): FamilyOverview {
    const space = spaceOf(data, user);
    // Read once, so that the full list and the unread part of it come from the same state.
    const reminders = recentReminders(data, user);
    return {
      group: { id: space.id, name: nameOf(space), ownerUserId: space.ownerUserId },
      members: space.members.flatMap(({ userId, role }) => {
        const member = data.users.find(({ id }) => id === userId);
        // A member without an account is left out; the overview of the others still goes through.
        if (!member) return [];
        const { email, displayName, avatarBase64 } = member;
        return [{ userId, email, displayName, avatarBase64, role }];
      }),
      activeInvites: data.invites
        .filter(
          ({ spaceId, usedByUserId, expiresAtEpochMs }) =>
            spaceId === space.id && !usedByUserId && expiresAtEpochMs > Date.now(),
        )
        .map(({ token, role, expiresAtEpochMs }) => ({
          token,
          role,
          inviteUrl: linkOf(token),
          expiresAtEpochMs,
        })),
      recentReminders: reminders,
      unreadReminders: reminders.filter(({ ackedAtEpochMs }) => !ackedAtEpochMs),
    };
  }

  const linkOf = (token: string) => `${origin}/join/${token}`;

  return {
    'GET /v1/family': (call) => overviewFor(signedIn(call).user),

    'PATCH /v1/family'(call) {
      const { user, space } = placeOfOrganizer(call);
      const settings = findEntity(space.vault, 'settings', 'meta')?.payload;
      // Before the first synchronisation there is nothing to rename: the name then comes with it.
      if (settings)
        writeEntity(space.vault, 'settings', 'meta', {
          ...settings,
          spaceName: readText(call.body.name, ''),
        });
      return overviewFor(user);
    },

    'POST /v1/family/invites'(call) {
      const { space } = place(call);
      // The upper bound of `randomInt` is exclusive: with 31 signs it gives 0 to 30, so the index
      // fits. Eight signs make about 850 thousand million codes.
      const sign = () => CODE_SIGNS[randomInt(CODE_SIGNS.length)];
      const four = () => Array.from({ length: 4 }, sign).join('');
      const token = `FAM-${four()}-${four()}`;
      // Any role but HELPER becomes MEMBER, so an invitation cannot make somebody the organizer.
      data.invites.push({
        token,
        spaceId: space.id,
        role: call.body.role === 'HELPER' ? 'HELPER' : 'MEMBER',
        targetMemberId: readText(call.body.targetMemberId, '') || null,
        expiresAtEpochMs: Date.now() + INVITE_MS,
        usedByUserId: null,
      });
      return { token, inviteUrl: linkOf(token) };
    },

    'GET /v1/family/invites/:token'(call) {
      const invite = findInvite(call.path.token);
      const space = data.spaces.find(({ id }) => id === invite.spaceId);
      if (!space) throw new Refusal(404, 'INVITE_NOT_FOUND', 'This family is no more');
      // An invitation can be looked at before signing in, so the account is asked for only when
      // the request carries the header.
      const isSignedIn = call.request.headers.has('Authorization');
      const alreadyMember = isSignedIn && signedIn(call).user.spaceId === space.id;
      // Who has joined already may open his used or expired invitation again and is told that he
      // is a member.
      if (!alreadyMember) demandOpen(invite);
      const organizer = data.users.find(({ id }) => id === space.ownerUserId);
      return {
        groupName: nameOf(space),
        organizerName: organizer?.displayName || organizer?.email.split('@')[0] || '',
        role: invite.role,
        alreadyMember,
      };
    },

    'DELETE /v1/family/invites/:token'(call) {
      const { space } = placeOfOrganizer(call);
      const { token } = call.path;
      // Only an invitation that matches in both code and space goes. The code of another family
      // changes nothing, and the answer is the same.
      data.invites = data.invites.filter((invite) => invite.token !== token || invite.spaceId !== space.id);
    },

    'POST /v1/family/invites/accept'(call) {
      const { user, space: formerSpace } = place(call);
      const invite = findInvite(call.body.token);
      const space = data.spaces.find(({ id }) => id === invite.spaceId);
      if (!space) throw new Refusal(404, 'INVITE_NOT_FOUND', 'This family is no more');
      // Accepting again from within the family changes nothing and gives the same kind of answer,
      // so a repeated request does no harm.
      if (space !== formerSpace) {
        demandOpen(invite);
        // Both checks come before the first change: a refused guest keeps his space, and the
        // invitation stays unused.
        demandNoFamilyLeftBehind(formerSpace, user);
        invite.usedByUserId = user.id;
        moveOut(formerSpace, user.id);
        space.members.push({ userId: user.id, role: invite.role });
        // Removal and transfer look people up by this field, so it has to change together with the
        // list of members.
        user.spaceId = space.id;
      }
      return {
        ...overviewFor(user),
        acceptedInvite: { targetMemberId: invite.targetMemberId, role: invite.role },
        syncScopeId: scopeIdOf(space),
      } satisfies AcceptedInviteOverview;
    },

    'DELETE /v1/family/members/:userId'(call) {
      const { user, space } = placeOfOrganizer(call);
      const removed = data.users.find(({ id, spaceId }) => id === call.path.userId && spaceId === space.id);
      // The organizer cannot remove himself here; he gets the same refusal as for a stranger.
      if (!removed || removed === user)
        throw new Refusal(404, 'NOT_A_MEMBER', 'Nobody else of that name is here');
      moveOut(space, removed.id);
      returnToOwnSpace(data, removed);
      return overviewFor(user);
    },

    'POST /v1/family/leave'(call) {
      const { user, space } = place(call);
      demandNoFamilyLeftBehind(space, user);
      moveOut(space, user.id);
      // The app learns the scope that it synchronises from now on, which is that of the user's own
      // space.
      return { syncScopeId: scopeIdOf(returnToOwnSpace(data, user)) };
    },

    'POST /v1/family/transfer-organizer'(call) {
      const { user, space } = placeOfOrganizer(call);
      const { targetUserId, targetEmail } = call.body;
      // The successor may be named by id or by e-mail, but is looked for only among accounts in
      // this space.
      const next = data.users.find(
        ({ id, email, spaceId }) =>
          spaceId === space.id &&
          (id === targetUserId || (email !== '' && email === normalizeEmail(targetEmail))),
      );
      if (!next)
        throw new Refusal(404, 'NOT_A_MEMBER', 'The new organizer must have joined the family first');
      space.ownerUserId = next.id;
      // Brings the roles in line with the new owner; those of the others stay. The order of the
      // tests matters when the organizer names himself: the first one matches, and he stays
      // ORGANIZER.
      for (const member of space.members) {
        if (member.userId === next.id) member.role = 'ORGANIZER';
        else if (member.userId === user.id) member.role = 'MEMBER';
      }
      return overviewFor(user);
    },
  };
}

function nameOf({ vault }: Space): string {
  return readText(findEntity(vault, 'settings', 'meta')?.payload?.spaceName, '');
}

/**
 * Changes only the space. The caller must give the user another `spaceId`, or the two disagree.
 */
function moveOut(space: Space, userId: string): void {
  space.members = space.members.filter((member) => member.userId !== userId);
  // Others stay behind, so it is no longer a space of his own.
  if (space.soloUserId === userId && space.members.length > 0) space.soloUserId = null;
}
