import { type RefObject, useEffect, useRef, useState } from 'react';
import {
  buildEmailDraftState,
  clearPendingEmailOtp,
  readPendingEmailOtp,
  readPendingEmailOtpSync,
  savePendingEmailOtp,
} from '@/data/session/pendingEmailOtp';
import { appState } from '@/platform/appState';
import { inBackground } from '@/store/inBackground';
import { type ChangeForm, openForm, resume, type SignInForm } from './signInForm';

const KEEP_AFTER_MS = 250;
const SECOND_MS = 1000;

/**
 * The sign-in form, which outlives the app: people leave it to read their mail. What was typed last time comes back
 * only while the form is untouched.
 */
export function useSignInForm() {
  const [form, setForm] = useState(() => openForm(readPendingEmailOtpSync(), Date.now()));
  const isTouched = useRef(false);
  const change: ChangeForm = (patch) => setForm((current) => ({ ...current, ...patch }));

  useEffect(() => {
    let isOpen = true;
    inBackground(async () => {
      const pending = await readPendingEmailOtp();
      if (isOpen && pending && !isTouched.current) change(resume(pending, Date.now()));
    });
    return () => {
      isOpen = false;
    };
  }, []);
  useKeptAddress(form, isTouched);
  useCountdown(form, change);

  return {
    form,
    change,
    /** A change by the user's own hand. */
    edit(patch: Partial<SignInForm>) {
      isTouched.current = true;
      change(patch);
    },
  };
}

export type SignInFormState = ReturnType<typeof useSignInForm>;

function useKeptAddress({ step, email }: SignInForm, isTouched: RefObject<boolean>): void {
  useEffect(() => {
    if (step !== 'email' || !isTouched.current) return;
    const timer = setTimeout(() => keepAddress(email), KEEP_AFTER_MS);
    return () => clearTimeout(timer);
  }, [step, email]);

  useEffect(() => {
    if (step !== 'email' || !email.trim()) return;
    return appState.onChange((state) => {
      if (state !== 'active') keepAddress(email);
    });
  }, [step, email]);
}

function keepAddress(email: string): void {
  const draft = buildEmailDraftState(email);
  const pending = readPendingEmailOtpSync();
  // A code was sent to it meanwhile: that step is the one to come back to.
  if (pending?.step === 'otp' && pending.email === draft?.email) return;
  inBackground(() => (draft ? savePendingEmailOtp(draft) : clearPendingEmailOtp()));
}

/** Moves the form's clock on while something in it counts down. */
function useCountdown(
  { step, codeExpiresAtMs, resendAvailableAtMs, clockMs }: SignInForm,
  change: ChangeForm,
): void {
  const isCounting = step === 'otp' && Math.max(codeExpiresAtMs, resendAvailableAtMs) > clockMs;
  useEffect(() => {
    if (!isCounting) return;
    const moveOn = () => change({ clockMs: Date.now() });
    const timer = setInterval(moveOn, SECOND_MS);
    // Timers stand still while the user reads his mail.
    const stopListening = appState.onChange((state) => {
      if (state === 'active') moveOn();
    });
    return () => {
      clearInterval(timer);
      stopListening();
    };
  }, [isCounting]);
}
