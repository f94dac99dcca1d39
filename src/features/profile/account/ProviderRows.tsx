/*
 * Draws one row for each configured provider, with a button that links it to the account or
 * unlinks it. Whether a provider is linked is read from the profile in the store, and both actions
 * go through `changes.change`, which supplies the access token and gets the text of the success
 * toast. Linking first runs the provider's own sign-in and passes its proof to the server.
 */
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { SocialProviderConfig } from '@/data/server/types';
import { startSocialOAuth } from '@/data/signIn/socialSignIn';
import { Button, VkIdBrandLogo, YandexIdBrandLogo } from '@/design';
import { inBackground } from '@/store/inBackground';
import { DEVICE_NAME } from '@/store/session/sessionRefresh';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountRow } from './AccountRow';
import type { AccountChanges } from './useAccountChanges';

const LOGO_SIZE = 32;

interface ProviderRowsProps {
  providers: readonly SocialProviderConfig[];
  changes: AccountChanges;
}

/** The providers at which the user can sign in instead of by e-mail. */
export function ProviderRows({ providers, changes }: ProviderRowsProps) {
  const { t } = useAppTranslation('profile');
  const identities = useKalvioStore(({ me }) => me?.socialIdentities);
  // The running id marks the button that shows progress, while any running id disables the buttons
  // of all rows.
  const { running, run } = useSingleFlight<string>();

  const handleLinkSocial = async (provider: SocialProviderConfig) => {
    changes.setError(null);
    const result = await startSocialOAuth(provider, 'link');
    // An error is shown, whereas a sign-in that the user cancelled ends silently; only a completed
    // one goes on to the server.
    if (result.kind === 'error') changes.setError(result.message);
    if (result.kind !== 'completed') return;
    // Takes out the two fields that are not part of the proof; the rest is sent on unchanged.
    const { kind: _, provider: id, ...proof } = result;
    await changes.change(
      (accessToken) => kalvioApi.linkSocialAccount(accessToken, id, { ...proof, deviceName: DEVICE_NAME }),
      t('security.socialLinkedToast', { provider: provider.displayName }),
    );
  };
  const handleUnlinkSocial = (id: string) =>
    changes.change(
      (accessToken) => kalvioApi.unlinkSocialAccount(accessToken, id),
      t('security.socialUnlinkedToast'),
    );

  return providers.map((provider) => {
    const { id, displayName } = provider;
    // The profile may spell the provider in capitals: `VK` there matches the id `vk`. Only that
    // side is lowered, so ids have to be in lower case.
    const identity = identities?.find((linked) => linked.provider.toLowerCase() === id);
    const Logo = id === 'yandex' ? YandexIdBrandLogo : VkIdBrandLogo;
    return (
      <AccountRow
        key={id}
        leading={<Logo size={LOGO_SIZE} />}
        title={displayName}
        subtitle={
          identity ? identity.email || t('security.providerConnected') : t('security.providerNotConnected')
        }
        action={
          <Button
            size="sm"
            variant={identity ? 'ghost' : 'tonal'}
            label={t(identity ? 'security.unlinkBtn' : 'security.linkBtn')}
            accessibilityLabel={`${t(identity ? 'security.unlinkBtn' : 'security.linkBtn')}: ${displayName}`}
            loading={running === id}
            disabled={running !== null}
            onPress={() =>
              inBackground(() =>
                run(
                  id,
                  async () => void (await (identity ? handleUnlinkSocial(id) : handleLinkSocial(provider))),
                ),
              )
            }
            testID={`account-provider-${id}`}
          />
        }
      />
    );
  });
}
