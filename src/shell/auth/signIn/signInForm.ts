import { formatOtpRemainingMinutes } from '@/data/session/otpCode';
import type { PendingEmailOtp } from '@/data/session/pendingEmailOtp';
import type { Notice } from '../notice';

/** What the sign-in forms hold while the welcome screen is open. */
export interface SignInForm {
  /** Typing the address, or the code that was sent to it. */
  step: PendingEmailOtp['step'];
  email: string;
  code: string;
  codeExpiresAtMs: number;
  resendAvailableAtMs: number;
  /** The present, as the countdowns show it. */
  clockMs: number;
  error: Notice | null;
  info: Notice | null;
}

export type ChangeForm = (patch: Partial<SignInForm>) => void;

export const ADDRESS_STEP = {
  step: 'email',
  code: '',
  codeExpiresAtMs: 0,
  resendAvailableAtMs: 0,
  error: null,
  info: null,
} as const satisfies Partial<SignInForm>;

export function openForm(pending: PendingEmailOtp | null, nowMs: number): SignInForm {
  return { ...ADDRESS_STEP, email: '', clockMs: nowMs, ...(pending && resume(pending, nowMs)) };
}

/** Goes on where a sign-in was left when the app was closed. */
export function resume(pending: PendingEmailOtp, nowMs: number): Partial<SignInForm> {
  const { email, expiresAtMs } = pending;
  if (pending.step === 'email') return { email, clockMs: nowMs };
  const minutes = formatOtpRemainingMinutes(expiresAtMs, nowMs);
  return enterCode(pending, nowMs, (t) => t('welcome.info.otpWasSentRemaining', { email, minutes }));
}

export function enterCode(pending: PendingEmailOtp, nowMs: number, info: Notice): Partial<SignInForm> {
  return {
    step: 'otp',
    email: pending.email,
    codeExpiresAtMs: pending.expiresAtMs,
    resendAvailableAtMs: pending.resendAvailableAtMs,
    clockMs: nowMs,
    error: null,
    info,
  };
}

export function addressOf({ email }: Pick<SignInForm, 'email'>): string {
  return email.trim().toLowerCase();
}

/** The server decides about the rest. */
export function isUsableAddress(address: string): boolean {
  return address.includes('@');
}

export function isCodeExpired({ step, codeExpiresAtMs, clockMs }: SignInForm): boolean {
  return step === 'otp' && codeExpiresAtMs > 0 && clockMs >= codeExpiresAtMs;
}
