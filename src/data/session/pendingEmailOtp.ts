import { parseJson } from '@/core/parseJson';
import { isPlainObject } from '@/data/wire/readJson';
import { numberOr, positiveOr } from '@/domain/records/storedNumbers';
import { secureSessionStorage } from './secureSessionStorage';

/*
 * A sign-in by e-mail code that is under way. People leave the app to read their mail, and the phone may end
 * it meanwhile: the sign-in screen then comes back to the same step with the same address. The code itself is
 * never stored.
 */

export interface PendingEmailOtp {
  /** In lower case, never empty. */
  email: string;
  /** Typing the address, or waiting for the code. */
  step: 'email' | 'otp';
  requestedAtMs: number;
  expiresAtMs: number;
  /** When a new code may be asked for; 0 while the address is typed. */
  resendAvailableAtMs: number;
}

const PREFERENCE = 'pending_email_otp_v1';
const ADDRESS_LIFETIME_MS = 600_000;
const DEFAULT_CODE_SECONDS = 600;
const MIN_CODE_SECONDS = 60;
const MAX_CODE_SECONDS = 1800;
const DEFAULT_RESEND_SECONDS = 30;
const MAX_RESEND_SECONDS = 600;

let held: PendingEmailOtp | null = null;

/** The state after the server accepted a request for a code, with the times it gave. */
export function buildPendingOtpState({
  email,
  expiresInSeconds,
  retryAfterSeconds,
  nowMs = Date.now(),
}: {
  email: string;
  expiresInSeconds?: number | null;
  retryAfterSeconds?: number | null;
  nowMs?: number;
}): PendingEmailOtp {
  const validFor = Math.min(
    Math.max(positiveOr(expiresInSeconds, DEFAULT_CODE_SECONDS), MIN_CODE_SECONDS),
    MAX_CODE_SECONDS,
  );
  const waitFor = numberOr(retryAfterSeconds, -1);
  const resendIn = waitFor < 0 ? DEFAULT_RESEND_SECONDS : Math.min(waitFor, MAX_RESEND_SECONDS);
  return {
    email: normalizeEmail(email),
    step: 'otp',
    requestedAtMs: nowMs,
    expiresAtMs: nowMs + validFor * 1000,
    resendAvailableAtMs: nowMs + resendIn * 1000,
  };
}

export function buildEmailDraftState(
  email: string,
  requestedAtMs: number = Date.now(),
): PendingEmailOtp | null {
  const address = normalizeEmail(email);
  if (!address) return null;
  return {
    email: address,
    step: 'email',
    requestedAtMs,
    expiresAtMs: requestedAtMs + ADDRESS_LIFETIME_MS,
    resendAvailableAtMs: 0,
  };
}

/** What this run of the app knows already, for a first rendering without waiting. */
export function readPendingEmailOtpSync(now: number = Date.now()): PendingEmailOtp | null {
  if (held && held.expiresAtMs <= now) held = null;
  return held;
}

export async function readPendingEmailOtp(now: number = Date.now()): Promise<PendingEmailOtp | null> {
  const known = readPendingEmailOtpSync(now);
  if (known) return known;
  const text = await secureSessionStorage.readPreference(PREFERENCE);
  // What was typed while the entry was read is newer than the entry.
  if (held || !text) return held;
  held = parseState(text, now);
  if (!held) await clearPendingEmailOtp();
  return held;
}

export async function savePendingEmailOtp(state: PendingEmailOtp): Promise<void> {
  const email = normalizeEmail(state.email);
  if (!email) return clearPendingEmailOtp();
  held = { ...state, email };
  await secureSessionStorage.savePreference(PREFERENCE, JSON.stringify(held));
}

export async function clearPendingEmailOtp(): Promise<void> {
  held = null;
  await secureSessionStorage.savePreference(PREFERENCE, '');
}

function parseState(text: string, now: number): PendingEmailOtp | null {
  const stored = parseJson(text);
  if (!isPlainObject(stored)) return null;
  const email = typeof stored.email === 'string' ? normalizeEmail(stored.email) : '';
  const step = stored.step === 'otp' || stored.step === 'email' ? stored.step : null;
  const expiresAtMs = readTime(stored.expiresAtMs);
  if (!email || !step || expiresAtMs <= now) return null;
  return {
    email,
    step,
    requestedAtMs: readTime(stored.requestedAtMs),
    expiresAtMs,
    resendAvailableAtMs: readTime(stored.resendAvailableAtMs),
  };
}

function readTime(value: unknown): number {
  return typeof value === 'number' ? value : 0;
}

function normalizeEmail(email: string): string {
  return email.trim().toLowerCase();
}
