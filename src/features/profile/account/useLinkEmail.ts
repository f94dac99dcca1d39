import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import { extractOtpDigits, secondsToNextCode } from '@/data/session/otpCode';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { AccountChanges } from './useAccountChanges';

const CODE = /^\d{6}$/;

const CLOSED = { isOpen: false, step: 'email', address: '', code: '', info: null } as const;

interface LinkEmailForm {
  isOpen: boolean;
  step: 'email' | 'code';
  address: string;
  code: string;
  info: string | null;
}

/** Adds an e-mail address to an account that was made without one. */
export function useLinkEmail({ setError, change }: AccountChanges) {
  const { t } = useAppTranslation('profile');
  const [form, setForm] = useState<LinkEmailForm>(CLOSED);
  const { running, run } = useSingleFlight<'link'>();
  const edit = (patch: Partial<LinkEmailForm>) => setForm((current) => ({ ...current, ...patch }));
  const email = form.address.trim().toLowerCase();

  const requestCode = async () => {
    const accessToken = accessTokenOf(useKalvioStore.getState());
    if (!accessToken) return;
    setError(null);
    edit({ info: null });
    const answer = await kalvioApi.startLinkEmail(accessToken, email);
    if (answer.ok) edit({ step: 'code', info: t('security.otpSent', { email }) });
    else if (secondsToNextCode(answer) > 0)
      edit({ step: 'code', info: t('security.otpAlreadySent', { email }) });
    else setError(answer.message);
  };

  return {
    ...form,
    email,
    edit,
    isBusy: running !== null,

    toggle() {
      setError(null);
      edit({ isOpen: !form.isOpen });
    },

    handleStartLinkEmail() {
      if (email.includes('@')) inBackground(() => run('link', requestCode));
      else setError(t('security.invalidEmailError'));
    },

    handleVerifyLinkEmail() {
      const code = extractOtpDigits(form.code);
      if (!CODE.test(code)) {
        setError(t('security.invalidOtpError'));
        return;
      }
      const verify = async () => {
        const isLinked = await change(
          (accessToken) => kalvioApi.verifyLinkEmail(accessToken, email, code),
          t('security.emailLinkedToast'),
        );
        if (isLinked) setForm(CLOSED);
      };
      inBackground(() => run('link', verify));
    },
  };
}
