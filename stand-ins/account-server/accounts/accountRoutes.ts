/*
 * Answers requests about the signed-in user's own account: profile, language, picture, change of
 * address, export and deletion. Each handler first gets the user through signedIn and then works
 * on the shared ServerData, changing that user object in place. A change of address takes two
 * calls, one that sends a code and one that verifies it. Deletion clears the user out of several
 * lists, after a check that can refuse it.
 */
import type { MeProfile } from '@/data/server/types';
import { readText } from '@/data/wire/readJson';
import type { Context } from '../context';
import { type ServerData, type Space, spaceOf, type User } from '../data';
import { Refusal, type Routes } from '../routing';
import { privateDocument, snapshotDocument } from '../sync/documents';
import { type EmailCodes, normalizeEmail } from './emailCodes';

/** The signed-in user's own account. */
export function accountRoutes({ data, signedIn }: Context, codes: EmailCodes): Routes {
  return {
    'GET /v1/auth/me': (call) => profileOf(signedIn(call).user),

    'PUT /v1/me/locale'(call) {
      signedIn(call).user.locale = readText(call.body.locale, 'en');
    },

    'PUT /v1/auth/account/avatar'(call) {
      signedIn(call).user.avatarBase64 = readText(call.body.avatarBase64, '');
    },
    'DELETE /v1/auth/account/avatar'(call) {
      signedIn(call).user.avatarBase64 = '';
    },

    'POST /v1/auth/account/email/start'(call) {
      // Asked before sending, so no code goes to an address that another account holds.
      demandFreeEmail(data, signedIn(call).user, call.body.email);
      return codes.send(call.body.email);
    },
    'POST /v1/auth/account/email/verify'(call) {
      const { user } = signedIn(call);
      // Asked again because another account may have taken the address since the code was sent. It
      // comes before codes.verify, as a code serves only once.
      demandFreeEmail(data, user, call.body.email);
      // If verify throws, the assignment never happens and the user keeps the old address.
      user.email = codes.verify(call.body.email, call.body.code);
      user.emailVerified = true;
      return profileOf(user);
    },

    'GET /v1/auth/account/export'(call) {
      const { user } = signedIn(call);
      return {
        exportedAt: new Date().toISOString(),
        profile: profileOf(user),
        state: snapshotDocument(spaceOf(data, user).vault, user),
        privateState: privateDocument(user),
      };
    },

    'DELETE /v1/auth/account'(call) {
      const { user } = signedIn(call);
      const space = spaceOf(data, user);
      // Has to come before the first removal, so that a refusal leaves everything in place.
      demandNoFamilyLeftBehind(space, user);
      space.members = space.members.filter(({ userId }) => userId !== user.id);
      // An owner who gets this far has no other members, so the space can go with the account. The
      // filters put new arrays into data; code that kept an old array would still see the removed
      // entries.
      data.spaces = data.spaces.filter(({ ownerUserId }) => ownerUserId !== user.id);
      data.sessions = data.sessions.filter(({ userId }) => userId !== user.id);
      data.photos = data.photos.filter(({ userId }) => userId !== user.id);
      data.users = data.users.filter((other) => other !== user);
    },
  };
}

/** Others in the family would have nobody any more who may manage it. */
export function demandNoFamilyLeftBehind({ ownerUserId, members }: Space, user: User): void {
  // An owner alone may leave, and so may a member who is not the owner. An owner with one other
  // member is refused.
  if (ownerUserId === user.id && members.length > 1) {
    throw new Refusal(
      409,
      'ORGANIZER_TRANSFER_REQUIRED',
      'You organize a family with other members. Make somebody else the organizer first',
    );
  }
}

function demandFreeEmail({ users }: ServerData, user: User, address: unknown): void {
  // Only the incoming address is normalized here, so the comparison relies on stored addresses
  // being normalized already. The user's own address does not count as taken.
  const email = normalizeEmail(address);
  if (users.some((other) => other !== user && other.email === email))
    throw new Refusal(409, 'EMAIL_TAKEN', 'This address belongs to another account');
}

/**
 * Passkeys are sent with all their fields except the public key, so a field added to the stored
 * passkey reaches the device too. Identities are copied field by field and need a change here for
 * that.
 */
function profileOf({ id, email, displayName, avatarBase64, passkeys, identities }: User): MeProfile {
  return {
    user: {
      id,
      email,
      displayName,
      avatarBase64,
      isSupporter: false,
      supporterUntilEpochMs: null,
      aiOcrConfigured: false,
    },
    hasPasskey: passkeys.length > 0,
    passkeys: passkeys.map(({ publicKey, ...passkey }) => passkey),
    socialIdentities: identities.map((identity) => ({ provider: identity.provider, email: identity.email })),
  };
}
