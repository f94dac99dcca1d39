/*
 * Hands out six-digit sign-in codes and checks them, with the state of each address held in
 * memory. `send` stores a code and `verify` uses it up; both normalize the address first, so that
 * they meet at the same key. A new code replaces the earlier one together with its count of tries.
 */
import { randomInt } from 'node:crypto';
import { readText } from '@/data/wire/readJson';
import { Refusal } from '../routing';

const VALID_MS = 600_000;
const RESEND_MS = 30_000;
const MOST_TRIES = 5;

/** The codes that were "sent": nothing is mailed, whoever tries the app reads them here. */
export function createEmailCodes(log: (line: string) => void) {
  const codes = new Map<string, { code: string; expiresAtMs: number; resendAtMs: number; tries: number }>();

  return {
    send(address: unknown): { expiresInSeconds: number; retryAfterSeconds: number } {
      const email = normalizeEmail(address);
      if (!/^[^@\s]+@[^@\s]+$/.test(email)) throw new Refusal(400, 'BAD_EMAIL', 'This is no e-mail address');
      const now = Date.now();
      // An address without an entry counts as 0, so the wait is negative and a code goes out. If
      // the last one went out 12,400 ms ago, 17,600 ms remain and the caller is told 18 seconds.
      const waitMs = (codes.get(email)?.resendAtMs ?? 0) - now;
      if (waitMs > 0) {
        const retryAfterSeconds = Math.ceil(waitMs / 1000);
        throw new Refusal(429, 'OTP_ALREADY_SENT', 'A code was already sent', { retryAfterSeconds });
      }
      // The upper bound is exclusive, so the number has at most six digits; 42 becomes '000042'.
      const code = String(randomInt(1_000_000)).padStart(6, '0');
      codes.set(email, { code, expiresAtMs: now + VALID_MS, resendAtMs: now + RESEND_MS, tries: 0 });
      log(`Code for ${email}: ${code}`);
      return { expiresInSeconds: VALID_MS / 1000, retryAfterSeconds: RESEND_MS / 1000 };
    },

    /** Gives the address that the code belongs to; a code serves once. */
    verify(address: unknown, code: unknown): string {
      const email = normalizeEmail(address);
      const sent = codes.get(email);
      if (!sent || sent.expiresAtMs <= Date.now() || sent.tries >= MOST_TRIES)
        throw new Refusal(410, 'OTP_EXPIRED', 'The code is no longer valid. Ask for a new one');
      // Counted before the comparison, so that a wrong code costs a try. The fifth wrong code
      // still gets a 400; after that even the right one gets a 410.
      sent.tries += 1;
      if (sent.code !== readText(code, '').trim()) throw new Refusal(400, 'OTP_INVALID', 'Wrong code');
      codes.delete(email);
      return email;
    },

    expire: () => codes.clear(),

    codeFor: (address: string): string | undefined => codes.get(normalizeEmail(address))?.code,
  };
}

export type EmailCodes = ReturnType<typeof createEmailCodes>;

export function normalizeEmail(address: unknown): string {
  return readText(address, '').trim().toLowerCase();
}
