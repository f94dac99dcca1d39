/*
 * Loads the server's list of providers once, and runs a sign-in at the chosen one. The result of
 * the browser step is exchanged at the server for a session answer, which goes to finish. The id
 * of the running sign-in doubles as the busy state of the buttons.
 */
import { useEffect, useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { SocialProviderConfig } from '@/data/server/types';
import { startSocialOAuth } from '@/data/signIn/socialSignIn';
import { inBackground } from '@/store/inBackground';
import { DEVICE_NAME } from '@/store/session/sessionRefresh';
import { PROVIDER_NAMES, type ProviderId, providerOf } from './providers';
import type { ChangeForm } from './signInForm';
import type { FinishSignIn } from './useFinishSignIn';

/** Signing in at a provider, in a browser that lies above the app. */
export function useSocialSignIn(change: ChangeForm, finish: FinishSignIn) {
  const { t } = useAppTranslation('auth');
  // Stays empty until the list arrives, or for good if the request fails; providerOf then uses the
  // built-in configuration.
  const [known, setKnown] = useState<SocialProviderConfig[]>([]);
  const { running, run } = useSingleFlight<ProviderId>();

  useEffect(() => {
    inBackground(async () => {
      const answer = await kalvioApi.getSocialProviders();
      if (answer.ok) setKnown(answer.data.providers ?? []);
    });
  }, []);

  return {
    providerInFlight: running,
    isConfigured: (id: ProviderId) => providerOf(known, id).configured,

    handleSocialLogin(id: ProviderId) {
      const signIn = async () => {
        change({ error: null, info: null });
        const displayName = t(PROVIDER_NAMES[id]);
        // The translated name comes after the spread, so it replaces the one in the configuration.
        const result = await startSocialOAuth({ ...providerOf(known, id), displayName }, 'login');
        if (result.kind === 'error') change({ error: () => result.message });
        // Reached by an error, already reported above, and by a cancelled sign-in, which ends
        // silently.
        if (result.kind !== 'completed') return;
        // Takes off kind and provider, so that the request body holds just the proof and the
        // device name.
        const { kind: _, provider, ...proof } = result;
        await finish(await kalvioApi.exchangeSocialAuth(provider, { ...proof, deviceName: DEVICE_NAME }));
      };
      inBackground(() => run(id, signIn));
    },
  };
}

export type SocialSignIn = ReturnType<typeof useSocialSignIn>;
