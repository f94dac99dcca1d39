/*
 * Tests signing in through a provider and with a passkey, playing the person and the device
 * against the in-process server. agree walks through the provider's page and returns what the app
 * would hand to the server, either to sign in or to link. The passkey test makes real key pairs
 * and signs the server's challenges with them, so the server's check of signatures is exercised
 * too.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { expect, it } from 'vitest';
import { createPkcePair } from '@/core/pkce';
import { parseOAuthCallbackUrl } from '@/data/signIn/oauthCallback';
import { buildAuthorizeUrl } from '@/data/signIn/socialProviders';
import { startInProcess } from '../startInProcess';

/** Goes to the provider's page and signs in there with the address. */
async function agree({ send, client }: ReturnType<typeof startInProcess>, email: string) {
  const answer = await client.getSocialProviders();
  if (!answer.ok) throw new Error(answer.message);
  // Takes the first provider offered. The tests exchange the result under "yandex", so that one
  // has to stay first in the server's list.
  const [provider] = answer.data.providers;
  const { state, codeVerifier, codeChallenge } = await createPkcePair();
  const { redirectUri } = provider;
  const page = new URL(buildAuthorizeUrl(provider, { redirectUri, state, codeChallenge }));
  expect(await (await send(page.href)).text()).toContain(`value="${state}"`);
  // Stands in for pressing the button on the page: the query with state and challenge stays, and
  // the address and the consent are added.
  page.pathname += '/agree';
  page.searchParams.set('email', email);
  page.searchParams.set('answer', 'yes');
  // The redirect is read, not followed. parseOAuthCallbackUrl then gets the state from the start,
  // to hold against the one that comes back.
  const back = (await send(page.href)).headers.get('Location') ?? '';
  const result = parseOAuthCallbackUrl(back, state, provider.id, codeVerifier, redirectUri);
  if (result.kind !== 'completed') throw new Error(result.kind);
  return { ...result, deviceName: 'Phone' };
}

it('signs in at a provider, for whom the device proves that it began', async () => {
  const started = startInProcess();
  const { client } = started;
  const agreed = await agree(started, 'anna@example.org');
  // The verifier does not fit the challenge that went to the provider's page, so the exchange is
  // refused.
  expect(await client.exchangeSocialAuth('yandex', { ...agreed, codeVerifier: 'guessed' })).toMatchObject({
    status: 400,
  });
  // The failed try has used up the code: even the right verifier comes too late, and a new round
  // through the page is needed.
  expect(await client.exchangeSocialAuth('yandex', agreed)).toMatchObject({ status: 400 });
  const again = await agree(started, 'anna@example.org');
  expect(await client.exchangeSocialAuth('yandex', again)).toMatchObject({
    data: { user: { email: 'anna@example.org' } },
  });
  // Without an address the provider makes one up under its own domain, and signing in still works.
  const unnamed = await agree(started, '');
  expect(await client.exchangeSocialAuth('yandex', unnamed)).toMatchObject({
    data: { user: { email: expect.stringContaining('@yandex.kalvio.example') } },
  });
});

it('links a provider to one account only', async () => {
  const started = startInProcess();
  const { client, server } = started;
  const tokens = ['anna', 'ben'].map((name) => server.signIn(`${name}@example.org`).accessToken ?? '');
  // Each link goes through the provider's page anew, because a code serves once. The address is
  // the same each time, so both accounts reach for the same identity.
  const link = async (token: string) =>
    client.linkSocialAccount(token, 'yandex', await agree(started, 'shared@example.org'));
  expect(await link(tokens[0])).toMatchObject({ status: 204 });
  expect(await link(tokens[1])).toMatchObject({ code: 'SOCIAL_ALREADY_LINKED' });
  // Once the first account lets go, the identity is free for the second.
  await client.unlinkSocialAccount(tokens[0], 'yandex');
  expect(await link(tokens[1])).toMatchObject({ status: 204 });
  expect(await client.getMe(tokens[1])).toMatchObject({
    data: { socialIdentities: [{ provider: 'yandex', email: 'shared@example.org' }] },
  });
});

it('knows a passkey again by its signature', async () => {
  const { client, server } = startInProcess();
  const token = server.signIn('anna@example.org').accessToken ?? '';
  const { publicKey, privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });

  /** What the device makes of the server's options. */
  function answerTo(optionsJson: string, type: string, key = privateKey): string {
    const { challenge } = JSON.parse(optionsJson);
    // The challenge is copied from the server's options, which ties the answer to that one
    // request.
    const clientData = Buffer.from(JSON.stringify({ type, challenge }));
    const authenticatorData = Buffer.alloc(37);
    // WebAuthn signs the authenticator data followed by the SHA-256 hash of the client data, in
    // this order. Hashing the text itself or swapping the parts would make the signature fail.
    const signed = Buffer.concat([authenticatorData, createHash('sha256').update(clientData).digest()]);
    // The same shape serves registration and sign-in, so both carry the public key and a
    // signature. The id stays the same even when another key signs.
    return JSON.stringify({
      id: 'passkey-1',
      response: {
        clientDataJSON: clientData.toString('base64url'),
        authenticatorData: authenticatorData.toString('base64url'),
        publicKey: publicKey.export({ type: 'spki', format: 'der' }).toString('base64url'),
        signature: sign('sha256', signed, key).toString('base64url'),
      },
    });
  }
  // Fetches a new challenge for each sign-in. With another key only the signature changes; the id
  // and the public key sent along remain those of the first pair.
  const signIn = async (key = privateKey) => {
    const options = await client.getPasskeyLoginOptions('anna@example.org');
    if (!options.ok) throw new Error(options.message);
    const { challengeId, optionsJson } = options.data;
    return client.verifyPasskeyLogin(challengeId, answerTo(optionsJson, 'webauthn.get', key), 'Phone');
  };

  // Options are given even to an account without a passkey; the refusal comes when the answer is
  // verified.
  expect(await signIn()).toMatchObject({ code: 'UNKNOWN_PASSKEY' });
  const options = await client.getPasskeyRegisterOptions(token);
  if (!options.ok) throw new Error(options.message);
  const credential = answerTo(options.data.optionsJson, 'webauthn.create');
  const { challengeId } = options.data;
  expect(await client.verifyPasskeyRegister(token, challengeId, credential, 'Phone')).toMatchObject({
    status: 204,
  });
  // The same credential fails the second time, because its challenge has been used.
  expect(await client.verifyPasskeyRegister(token, challengeId, credential, 'Phone')).toMatchObject({
    status: 400,
  });
  expect(await signIn()).toMatchObject({ data: { passkeyCount: 1, user: { email: 'anna@example.org' } } });
  // The passkey is known by its id, but the signature comes from a different private key. This
  // shows that the server checks it against the key stored at registration.
  expect(await signIn(generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey)).toMatchObject({
    status: 400,
  });
});
