import { View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { TextInputField } from '@/components/controls/TextInputField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { offersPasskeys } from '@/data/signIn/passkeys';
import { useTheme } from '@/design/theme';
import { ProviderButtons } from './ProviderButtons';
import { addressOf, isUsableAddress } from './signInForm';
import type { EmailCode } from './useEmailCode';
import type { PasskeySignIn } from './usePasskeySignIn';
import type { SignInFormState } from './useSignInForm';
import type { SocialSignIn } from './useSocialSignIn';

interface AddressFormProps {
  signIn: SignInFormState;
  emailCode: EmailCode;
  social: SocialSignIn;
  passkey: PasskeySignIn;
}

export function AddressForm({ signIn: { form, edit }, emailCode, social, passkey }: AddressFormProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { isSending, handleRequestOtp, handleOpenManualOtpEntry } = emailCode;
  return (
    <View style={{ gap: spacing.md }}>
      <TextInputField
        label={t('welcome.emailLabel')}
        placeholder={t('welcome.emailPlaceholder')}
        value={form.email}
        onChangeText={(email) => edit({ email, error: null })}
        onSubmitEditing={handleRequestOtp}
        inputMode="email"
        autoComplete="email"
        autoCapitalize="none"
        autoCorrect={false}
        testID="auth-email-input"
      />
      <Button
        fullWidth
        size="lg"
        label={t('welcome.sendOtp')}
        loading={isSending}
        onPress={handleRequestOtp}
        testID="auth-send-otp-btn"
      />
      {isUsableAddress(addressOf(form)) && (
        <Button
          fullWidth
          variant="ghost"
          size="sm"
          label={t('welcome.alreadyHaveCode')}
          onPress={handleOpenManualOtpEntry}
          testID="auth-have-code-btn"
        />
      )}
      {offersPasskeys() && (
        <Button
          fullWidth
          variant="secondary"
          icon="sys-passkey"
          label={t('welcome.passkeyBtn')}
          loading={passkey.isPasskeyBusy}
          disabled={isSending || social.providerInFlight !== null}
          onPress={passkey.handlePasskeyLogin}
          testID="auth-passkey-btn"
        />
      )}
      <ProviderButtons {...social} />
    </View>
  );
}
