/*
 * Registers passkeys for signed-in users and signs users in with them. Both take two calls: an
 * options route stores a random challenge under an id, and the matching verify route passes that
 * id to `readAnswer`, which uses the challenge up and checks the client data. Registration then
 * keeps the public key with the user, while login looks the key up by credential id, checks the
 * signature and starts a session. The challenges live in this closure, so both calls must reach
 * the same instance.
 */
import { createHash, createPublicKey, randomBytes, verify } from 'node:crypto';
import { type JsonObject, readFields, readText, safeParseJsonObj } from '@/data/wire/readJson';
import type { Context } from '../context';
import { randomId, type User } from '../data';
import { type Call, Refusal, type Routes } from '../routing';

/**
 * WebAuthn names signature algorithms by their COSE numbers, and the options list them in order of
 * preference.
 */
const ES256 = -7;
const RS256 = -257;

/** Passkeys by the WebAuthn standard, in its JSON forms. */
export function passkeyRoutes({ data, signedIn, startSession }: Context): Routes {
  const challenges = new Map<string, string>();

  function newChallenge(): { challengeId: string; challenge: string } {
    const challengeId = randomId('challenge');
    const challenge = randomBytes(32).toString('base64url');
    challenges.set(challengeId, challenge);
    return { challengeId, challenge };
  }

  /** Gives what the device answered to the challenge, which serves once. */
  function readAnswer({ challengeId, credentialJson }: JsonObject, type: string) {
    const id = readText(challengeId, '');
    const challenge = challenges.get(id);
    // Removed before any check, so a failed answer uses the challenge up too and the device has to
    // fetch new options.
    challenges.delete(id);
    const credential = safeParseJsonObj(readText(credentialJson, ''));
    const response = readFields<
      Record<'clientDataJSON' | 'authenticatorData' | 'signature' | 'publicKey', unknown>
    >(credential.response);
    // The raw bytes are kept beside the parsed object because the login signature covers a hash of
    // exactly these bytes; writing the JSON out again could change them.
    const clientData = fromBase64(response.clientDataJSON);
    const client = safeParseJsonObj(clientData.toString());
    // The test for a missing challenge matters: with an unknown id and client data without a
    // challenge, both sides would be undefined and count as equal. The type keeps an answer made
    // for registration from serving as a login.
    if (!challenge || client.challenge !== challenge || client.type !== type) throw refused();
    return { credentialId: readText(credential.id, ''), clientData, response };
  }

  return {
    'POST /v1/auth/passkey/register/options'(call) {
      const { user } = signedIn(call);
      const { challengeId, challenge } = newChallenge();
      const options = {
        challenge,
        rp: { id: hostOf(call), name: 'Kalvio' },
        user: {
          id: Buffer.from(user.id).toString('base64url'),
          name: user.email,
          displayName: user.displayName || user.email,
        },
        pubKeyCredParams: [ES256, RS256].map((alg) => ({ type: 'public-key', alg })),
        excludeCredentials: user.passkeys.map(({ id }) => ({ type: 'public-key', id })),
        authenticatorSelection: { residentKey: 'required', userVerification: 'preferred' },
      };
      return { challengeId, optionsJson: JSON.stringify(options) };
    },

    'POST /v1/auth/passkey/register/verify'(call) {
      const { user } = signedIn(call);
      const { credentialId, response } = readAnswer(call.body, 'webauthn.create');
      const publicKey = readText(response.publicKey, '');
      if (!credentialId || !publicKey) throw refused();
      user.passkeys.push({
        id: credentialId,
        label: readText(call.body.label, ''),
        publicKey,
        createdAtEpochMs: Date.now(),
        lastUsedEpochMs: null,
      });
    },

    'DELETE /v1/auth/passkey/:id'(call) {
      const { user } = signedIn(call);
      user.passkeys = user.passkeys.filter(({ id }) => id !== call.path.id);
    },

    'POST /v1/auth/passkey/login/options'(call) {
      const { challengeId, challenge } = newChallenge();
      // Accounts may have an empty address, so an empty one must not match. Without a user the
      // list of credentials stays empty, and the device offers the passkeys it holds for this
      // host; registration asks for resident keys, which makes that possible.
      const user = data.users.find(({ email }) => email !== '' && email === call.body.email);
      const options = {
        challenge,
        rpId: hostOf(call),
        userVerification: 'preferred',
        allowCredentials: (user?.passkeys ?? []).map(({ id }) => ({ type: 'public-key', id })),
      };
      return { challengeId, optionsJson: JSON.stringify(options) };
    },

    'POST /v1/auth/passkey/login/verify'({ body }) {
      const { credentialId, clientData, response } = readAnswer(body, 'webauthn.get');
      const holds = ({ passkeys }: User) => passkeys.some(({ id }) => id === credentialId);
      const user = data.users.find(holds);
      const passkey = user?.passkeys.find(({ id }) => id === credentialId);
      if (!user || !passkey)
        throw new Refusal(401, 'UNKNOWN_PASSKEY', 'No account has this passkey any more');
      // The order is fixed by WebAuthn: the authenticator data first, then the SHA-256 hash of the
      // client data. Any other order makes good signatures fail.
      const signed = Buffer.concat([
        fromBase64(response.authenticatorData),
        createHash('sha256').update(clientData).digest(),
      ]);
      // The SPKI form carries the key type, so the same call to `verify` handles both elliptic
      // curve and RSA keys.
      const key = createPublicKey({ key: fromBase64(passkey.publicKey), format: 'der', type: 'spki' });
      if (!verify('sha256', signed, key, fromBase64(response.signature))) throw refused();
      passkey.lastUsedEpochMs = Date.now();
      return startSession(user, body.deviceName);
    },
  };
}

/** Passkeys belong to the host of the page that asks; a phone's app names none. */
function hostOf({ request }: Call): string {
  const origin = request.headers.get('Origin') ?? '';
  // `hostname` leaves out the port, as a relying party id must be a bare host. A missing header
  // becomes an empty string, which does not parse and so gives 'localhost'.
  return URL.canParse(origin) ? new URL(origin).hostname : 'localhost';
}

function fromBase64(text: unknown): Buffer {
  return Buffer.from(readText(text, ''), 'base64url');
}

function refused(): Refusal {
  return new Refusal(400, 'PASSKEY_REFUSED', 'The passkey could not be checked');
}
