/** Bytes from the cryptographically secure random source. */
export function getRandomBytes(count: number): Uint8Array {
  return crypto.getRandomValues(new Uint8Array(count));
}

/** Made by hand: browsers offer `crypto.randomUUID` only on secure pages, the random source everywhere. */
export function randomUuid(): string {
  const bytes = getRandomBytes(16);
  bytes[6] = (bytes[6] & 0x0f) | 0x40;
  bytes[8] = (bytes[8] & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** SHA-256 digest of the text's UTF-8 bytes. */
export async function sha256(text: string): Promise<Uint8Array> {
  if (!crypto.subtle) throw new Error('SHA-256 needs a secure page (HTTPS or localhost)');
  return new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
}
