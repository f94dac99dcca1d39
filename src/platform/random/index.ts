import { CryptoDigestAlgorithm, digest, randomUUID, getRandomBytes as readRandomBytes } from 'expo-crypto';

/** Bytes from the cryptographically secure random source. */
export function getRandomBytes(count: number): Uint8Array {
  return readRandomBytes(count);
}

export function randomUuid(): string {
  return randomUUID();
}

/** SHA-256 digest of the text's UTF-8 bytes. */
export async function sha256(text: string): Promise<Uint8Array> {
  return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, new TextEncoder().encode(text)));
}
