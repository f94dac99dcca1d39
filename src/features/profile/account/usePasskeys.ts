import { useEffect, useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import {
  createPasskeyCredential,
  defaultPasskeyDeviceLabel,
  getPasskeySupportInfo,
  type PasskeySupportInfo,
} from '@/data/signIn/passkeys';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { AccountChanges } from './useAccountChanges';

/** Making passkeys for the account, and taking them away. */
export function usePasskeys({ setError, change }: AccountChanges) {
  const { t } = useAppTranslation('profile');
  const [support, setSupport] = useState<PasskeySupportInfo | null>(null);
  const [isOpen, setIsOpen] = useState(false);
  const [label, setLabel] = useState(defaultPasskeyDeviceLabel);
  const { running, run } = useSingleFlight<'add'>();

  useEffect(() => inBackground(async () => setSupport(await getPasskeySupportInfo())), []);

  const add = async () => {
    const accessToken = accessTokenOf(useKalvioStore.getState());
    if (!accessToken) return;
    setError(null);
    const options = await kalvioApi.getPasskeyRegisterOptions(accessToken);
    if (!options.ok) {
      setError(options.message);
      return;
    }
    const { challengeId, optionsJson } = options.data;
    const passkey = await createPasskeyCredential(optionsJson);
    if (!passkey.ok) {
      if (!passkey.cancelled) setError(passkey.message);
      return;
    }
    const name = label.trim() || defaultPasskeyDeviceLabel();
    const isAdded = await change(
      (token) => kalvioApi.verifyPasskeyRegister(token, challengeId, passkey.credentialJson, name),
      t('security.passkeyAddedToast', { label: name }),
    );
    if (isAdded) {
      setIsOpen(false);
      setLabel(defaultPasskeyDeviceLabel());
    }
  };

  return {
    support,
    isOpen,
    label,
    setLabel,
    isBusy: running !== null,

    toggle() {
      setError(null);
      setIsOpen(!isOpen);
    },
    handleAddPasskey: () => inBackground(() => run('add', add)),
    handleDeletePasskey: (id: string) =>
      inBackground(() =>
        change((accessToken) => kalvioApi.deletePasskey(accessToken, id), t('security.passkeyDeletedToast')),
      ),
  };
}
