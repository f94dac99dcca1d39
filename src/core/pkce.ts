/*
 * Draws a random state and verifier for a sign-in and derives the challenge from the verifier; all
 * three come out as Base64 text that fits a URL unescaped.
 */
import { getRandomBytes, sha256 } from '@/platform/random';

/**
 * Multiples of three bytes need no padding: 27 give 36 characters, 48 give 64.
 */
const STATE_BYTES = 27;
const VERIFIER_BYTES = 48;

/** The secrets of one sign-in with a provider (RFC 7636, method "S256"). */
export interface PkcePair {
  state: string;
  codeVerifier: string;
  codeChallenge: string;
}

export async function createPkcePair(): Promise<PkcePair> {
  const state = await generateRandomUrlSafe(STATE_BYTES);
  const codeVerifier = await generateRandomUrlSafe(VERIFIER_BYTES);
  return { state, codeVerifier, codeChallenge: await computePkceChallengeS256(codeVerifier) };
}

export async function generateRandomUrlSafe(byteCount: number): Promise<string> {
  return base64Url(getRandomBytes(byteCount));
}

export async function computePkceChallengeS256(verifier: string): Promise<string> {
  return base64Url(await sha256(verifier));
}

function base64Url(bytes: Uint8Array): string {
  // Each byte is passed as an argument of its own, so this suits short arrays only.
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '');
}
