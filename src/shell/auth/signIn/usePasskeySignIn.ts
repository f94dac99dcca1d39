/*
 * Signs in with a passkey in a fixed order: check the device, get a challenge from the server,
 * have the device answer it, and send that answer back for verification. A failure at any step
 * ends the attempt with a notice in the form; success goes to finish.
 */
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { kalvioApi } from '@/data/server/kalvioApi';
import {
  defaultPasskeyDeviceLabel,
  getPasskeyAssertion,
  getPasskeySupportInfo,
} from '@/data/signIn/passkeys';
import { inBackground } from '@/store/inBackground';
import type { ChangeForm } from './signInForm';
import type { FinishSignIn } from './useFinishSignIn';

/** Signing in with a passkey of this device; an address only helps the server to offer the right ones. */
export function usePasskeySignIn(email: string, change: ChangeForm, finish: FinishSignIn) {
  const { running, run } = useSingleFlight<'passkey'>();

  const signIn = async () => {
    change({ error: null, info: null });
    const { supported, reason } = await getPasskeySupportInfo();
    if (!supported) {
      // Shown as information, not as an error; the device's own reason takes precedence over the
      // general text.
      change({ info: (t) => reason || t('welcome.info.passkeyUnavailable') });
      return;
    }
    const options = await kalvioApi.getPasskeyLoginOptions(email);
    if (!options.ok) {
      change({ error: () => options.message });
      return;
    }
    const { challengeId, optionsJson } = options.data;
    const passkey = await getPasskeyAssertion(optionsJson);
    if (passkey.ok) {
      const deviceName = defaultPasskeyDeviceLabel();
      // The challenge id goes back with the credential, so the server can match the answer to the
      // options it gave out.
      await finish(await kalvioApi.verifyPasskeyLogin(challengeId, passkey.credentialJson, deviceName));
    } else if (passkey.noCredential) {
      // Having no passkey is a hint, and cancelling leaves the form without a notice.
      change({ info: (t) => t('welcome.info.passkeyNoCredential') });
    } else if (!passkey.cancelled) {
      change({ error: () => passkey.message });
    }
  };

  return {
    isPasskeyBusy: running !== null,
    handlePasskeyLogin: () => inBackground(() => run('passkey', signIn)),
  };
}

export type PasskeySignIn = ReturnType<typeof usePasskeySignIn>;
