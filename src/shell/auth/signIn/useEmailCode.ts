/*
 * Offers the actions of the e-mail sign-in: request a code, enter one that has already come,
 * verify it, or go back to the address. Requesting and verifying share one single-flight key, so
 * they do not overlap and isSending covers both. Results go into the shared form, and a verified
 * answer goes on to finish.
 */
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { kalvioApi } from '@/data/server/kalvioApi';
import { extractOtpDigits } from '@/data/session/otpCode';
import {
  buildPendingOtpState,
  clearPendingEmailOtp,
  savePendingEmailOtp,
} from '@/data/session/pendingEmailOtp';
import { inBackground } from '@/store/inBackground';
import { DEVICE_NAME } from '@/store/session/sessionRefresh';
import type { Notice } from '../notice';

import { requestCode } from './requestCode';
import { ADDRESS_STEP, addressOf, enterCode, isUsableAddress } from './signInForm';
import type { FinishSignIn } from './useFinishSignIn';
import type { SignInFormState } from './useSignInForm';

/** Signing in with a code that comes by e-mail. */
export function useEmailCode({ form, edit, change }: SignInFormState, finish: FinishSignIn) {
  const { running, run } = useSingleFlight<'email'>();
  const email = addressOf(form);
  const refuse = (error: Notice) => change({ error });

  return {
    isSending: running !== null,

    handleRequestOtp() {
      if (!isUsableAddress(email)) return refuse((t) => t('welcome.errors.invalidEmail'));
      const request = async () => {
        // Uses edit rather than change, which marks the form as touched. Otherwise a stored state
        // that is read late could overwrite this step.
        edit({ error: null, info: null });
        change(await requestCode(email));
      };
      inBackground(() => run('email', request));
    },

    /** For a code that has come before. */
    handleOpenManualOtpEntry() {
      if (!isUsableAddress(email)) return refuse((t) => t('welcome.errors.enterEmailFirst'));
      const nowMs = Date.now();
      // No code is requested here, so a wait of 0 leaves the resend button free at once.
      const pending = buildPendingOtpState({ email, retryAfterSeconds: 0, nowMs });
      inBackground(() => savePendingEmailOtp(pending));
      // The form moves on without waiting for the save.
      edit(enterCode(pending, nowMs, (t) => t('welcome.info.enterCodeFromEmail', { email })));
    },

    handleVerifyOtp() {
      // Takes the digits out of pasted text, so '123-456' passes the check for six.
      const code = extractOtpDigits(form.code);
      if (code.length !== 6) return refuse((t) => t('welcome.errors.invalidOtpCode'));
      const verify = async () => {
        change({ error: null });
        await finish(await kalvioApi.verifyEmailOtp(email, code, '', DEVICE_NAME));
      };
      inBackground(() => run('email', verify));
    },

    changeEmail() {
      edit(ADDRESS_STEP);
      inBackground(clearPendingEmailOtp);
    },
  };
}

export type EmailCode = ReturnType<typeof useEmailCode>;
