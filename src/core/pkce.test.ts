/*
 * Checks the challenge against a published pair, and the lengths and freshness of generated
 * secrets.
 */
import { expect, it } from 'vitest';
import { computePkceChallengeS256, createPkcePair } from './pkce';

it('makes the challenge that RFC 7636 prints for its example', async () => {
  expect(await computePkceChallengeS256('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk')).toBe(
    'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM',
  );
});

it('makes new secrets of the agreed lengths each time', async () => {
  const pairs = await Promise.all(Array.from({ length: 20 }, createPkcePair));
  for (const { state, codeVerifier, codeChallenge } of pairs) {
    expect(state).toMatch(/^[\w-]{36}$/);
    expect(codeVerifier).toMatch(/^[\w-]{64}$/);
    // A SHA-256 digest has 32 bytes, which makes 43 characters once the padding is gone.
    expect(codeChallenge).toMatch(/^[\w-]{43}$/);
  }
  // Twenty states and twenty verifiers, all different.
  expect(new Set(pairs.flatMap(({ state, codeVerifier }) => [state, codeVerifier])).size).toBe(40);
});
