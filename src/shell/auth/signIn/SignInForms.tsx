/*
 * Puts together the sign-in screen: notices on top, and below them the form for the current step.
 * One form state is shared by the e-mail, passkey and provider hooks, which report errors and
 * hints by patching it and hand a server answer to the same finish function. The step in that
 * state decides whether the address form or the code form is shown.
 */
import { View } from 'react-native';
import { Banner } from '@/components/layout/Banner';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AddressForm } from './AddressForm';
import { CodeForm } from './CodeForm';
import { addressOf } from './signInForm';
import { useEmailCode } from './useEmailCode';
import { useFinishSignIn } from './useFinishSignIn';
import { usePasskeySignIn } from './usePasskeySignIn';
import { useSignInForm } from './useSignInForm';
import { useSocialSignIn } from './useSocialSignIn';

/** The ways to sign in to an account, and what there is to say about them. */
export function SignInForms() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const inviteToken = useKalvioStore((state) => state.pendingInviteToken);
  const signIn = useSignInForm();
  const { form, change } = signIn;
  const finish = useFinishSignIn(change);
  const emailCode = useEmailCode(signIn, finish);
  const social = useSocialSignIn(change, finish);
  // Gets the address trimmed and in lower case, and possibly empty, as a passkey sign-in does not
  // require one.
  const passkey = usePasskeySignIn(addressOf(form), change, finish);

  // Notices are functions of the translator, called here on each render, so their words follow the
  // current language.
  return (
    <View style={{ gap: spacing.lg }}>
      {inviteToken && (
        <Banner
          icon="fam-invite"
          title={t('welcome.inviteBanner.title')}
          message={t('welcome.inviteBanner.message', { token: inviteToken })}
        />
      )}
      {form.error && <Banner tone="error" title={t('welcome.errorTitle')} message={form.error(t)} />}
      {form.info && <Banner title={t('welcome.infoTitle')} message={form.info(t)} />}
      {form.step === 'email' ? (
        <AddressForm signIn={signIn} emailCode={emailCode} social={social} passkey={passkey} />
      ) : (
        <CodeForm signIn={signIn} emailCode={emailCode} />
      )}
    </View>
  );
}
