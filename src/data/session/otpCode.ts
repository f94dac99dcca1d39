import type { ApiFailure } from '@/data/server/types';

const CODE_LENGTH = 6;

/**
 * Finds the code in what was typed or pasted, which may be a whole mail:
 *
 * 1. Digits with blanks and dashes between them are the code, or its beginning.
 * 2. In a sentence, six digits in a row that stand alone.
 * 3. Else three and three with a blank or a dash between them.
 * 4. Else whatever digits there are.
 */
export function extractOtpDigits(text: string | null | undefined): string {
  const entered = (text ?? '').trim();
  if (/^[\d\s-]*$/.test(entered)) return firstDigits(entered);
  const inSentence = /(?<!\d)\d{6}(?!\d)/.exec(entered) ?? /(?<!\d)\d{3}[\s-]\d{3}(?!\d)/.exec(entered);
  return firstDigits(inSentence?.[0] ?? entered);
}

/**
 * How long the server wants to wait because the last code is still on its way, or in the mail box already; 0 when that is
 * not what it said. A server that is down names a time as well.
 */
export function secondsToNextCode(answer: ApiFailure): number {
  return answer.kind === 'server' && answer.status < 500 ? (answer.retryAfterSeconds ?? 0) : 0;
}

/** Whole seconds until then, 0 once it has passed. */
export function computeRemainingSeconds(timeMs: number, now: number = Date.now()): number {
  return Number.isFinite(timeMs) ? Math.max(0, Math.ceil((timeMs - now) / 1000)) : 0;
}

/** Whole minutes until then, for "valid for … minutes": never less than one. */
export function formatOtpRemainingMinutes(timeMs: number, now: number = Date.now()): number {
  return Math.max(1, Math.ceil(computeRemainingSeconds(timeMs, now) / 60));
}

function firstDigits(text: string): string {
  return text.replace(/\D/g, '').slice(0, CODE_LENGTH);
}
