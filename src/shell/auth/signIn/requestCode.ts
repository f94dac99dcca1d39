/*
 * Asks the server for a sign-in code and turns its answer into a patch for the form, without
 * touching the form itself. The pending state is saved before the patch is returned, so the code
 * step can be resumed after a restart.
 */
import { kalvioApi } from '@/data/server/kalvioApi';
import { secondsToNextCode } from '@/data/session/otpCode';
import { buildPendingOtpState, savePendingEmailOtp } from '@/data/session/pendingEmailOtp';
import { positiveOr } from '@/domain/records/storedNumbers';
import { enterCode, type SignInForm } from './signInForm';

/** Has a code sent to the address, and gives what changes in the form. */
export async function requestCode(email: string): Promise<Partial<SignInForm>> {
  const answer = await kalvioApi.startEmailOtp(email, '');
  const nowMs = Date.now();

  if (answer.ok) {
    const { expiresInSeconds, retryAfterSeconds } = answer.data;
    const pending = buildPendingOtpState({
      email,
      expiresInSeconds,
      retryAfterSeconds: retryAfterSeconds || null,
      nowMs,
    });
    await savePendingEmailOtp(pending);
    // The text prefers the server's own lifetime to the stored one: 3600 seconds are announced as
    // 60 minutes, though the stored expiry lies 1800 seconds ahead.
    const lifetimeSeconds = positiveOr(expiresInSeconds, (pending.expiresAtMs - nowMs) / 1000);
    const minutes = Math.round(lifetimeSeconds / 60);
    return enterCode(pending, nowMs, (t) => t('welcome.info.codeSent', { email, minutes }));
  }

  // A refusal with a waiting time means that an earlier code is still on its way, so the form
  // moves to the code step too.
  const seconds = secondsToNextCode(answer);
  if (seconds > 0) {
    const pending = buildPendingOtpState({ email, retryAfterSeconds: seconds, nowMs });
    await savePendingEmailOtp(pending);
    return enterCode(pending, nowMs, (t) => t('welcome.info.codeAlreadySent', { email, seconds }));
  }
  return { error: () => answer.message };
}
