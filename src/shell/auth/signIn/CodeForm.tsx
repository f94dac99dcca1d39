import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { TextInputField } from '@/components/controls/TextInputField';
import { Banner } from '@/components/layout/Banner';
import { useAppTranslation } from '@/core/useAppTranslation';
import { computeRemainingSeconds, extractOtpDigits } from '@/data/session/otpCode';
import { useTheme } from '@/design/theme';
import { addressOf, isCodeExpired } from './signInForm';
import type { EmailCode } from './useEmailCode';
import type { SignInFormState } from './useSignInForm';

interface CodeFormProps {
  signIn: SignInFormState;
  emailCode: EmailCode;
}

export function CodeForm({ signIn: { form, edit }, emailCode }: CodeFormProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { isSending, handleVerifyOtp, handleRequestOtp, changeEmail } = emailCode;
  const email = addressOf(form);
  const seconds = computeRemainingSeconds(form.resendAvailableAtMs, form.clockMs);
  return (
    <View style={{ gap: spacing.md }}>
      {isCodeExpired(form) && (
        <Banner
          tone="warning"
          title={t('welcome.otpExpired.title')}
          message={t('welcome.otpExpired.message', { email })}
        />
      )}
      <TextInputField
        autoFocus
        label={t('welcome.otpCodeLabel', { email })}
        placeholder="000000"
        value={form.code}
        onChangeText={(text) => edit({ code: extractOtpDigits(text), error: null })}
        onSubmitEditing={handleVerifyOtp}
        inputMode="numeric"
        autoComplete="one-time-code"
        testID="auth-otp-input"
      />
      <Button
        fullWidth
        size="lg"
        label={t('welcome.verifyOtpBtn')}
        loading={isSending}
        onPress={handleVerifyOtp}
        testID="auth-verify-otp-btn"
      />
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          variant="ghost"
          size="sm"
          label={t('welcome.changeEmailBtn')}
          onPress={changeEmail}
          testID="auth-change-email-btn"
        />
        <Button
          variant="ghost"
          size="sm"
          label={seconds > 0 ? t('welcome.resendCodeIn', { seconds }) : t('welcome.resendCodeBtn')}
          disabled={seconds > 0 || isSending}
          onPress={handleRequestOtp}
          testID="auth-resend-otp-btn"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Below each other, they stand in the middle like the buttons around them.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-around' },
});
