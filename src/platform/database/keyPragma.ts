export const INVALID_KEY_MESSAGE = 'Invalid SQLCipher 256-bit hex key';

/** A raw 256-bit key: 64 digits, lower case only. */
export function isValidRaw256BitHexKey(value: unknown): value is string {
  return typeof value === 'string' && /^[0-9a-f]{64}$/.test(value);
}

/** The statement that gives SQLCipher the key bytes themselves, without deriving them from a passphrase. */
export function formatSqlCipherRawKeyPragma(keyHex: string): string {
  if (!isValidRaw256BitHexKey(keyHex)) throw new Error(INVALID_KEY_MESSAGE);
  return `PRAGMA key = "x'${keyHex}'";`;
}
