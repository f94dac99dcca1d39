import { CryptoDigestAlgorithm, digest, getRandomValues, randomUUID } from 'expo-crypto';

/**
 * Bytes from the cryptographically secure random source. The package's own `getRandomBytes` is not it: in a
 * development build that gives `Math.random`, and the database's key is made of these.
 */
export function getRandomBytes(count: number): Uint8Array {
  return getRandomValues(new Uint8Array(count));
}

export function randomUuid(): string {
  return randomUUID();
}

/** SHA-256 digest of the text's UTF-8 bytes. */
export async function sha256(text: string): Promise<Uint8Array> {
  return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, new TextEncoder().encode(text)));
}
