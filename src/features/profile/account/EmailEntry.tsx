/*
 * Shows the account's e-mail address as verified or, when the address is a synthetic one, a panel
 * for linking a real address. Linking has two steps, first the address and then the code sent to
 * it, and `useLinkEmail` holds the state of both. The panel only draws that state and passes edits
 * and submits back, so the rules of the flow are kept in the hook.
 */
import { Text } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { extractOtpDigits } from '@/data/session/otpCode';
import { Button, SettingsIconTile, SettingsRow, TextInputField, useTheme } from '@/design';
import { isSyntheticAccountEmail } from '@/domain/members/memberIdentity';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountRow, RowPanel } from './AccountRow';
import type { AccountChanges } from './useAccountChanges';
import { useLinkEmail } from './useLinkEmail';

/** The account's address, or the way to add one. */
export function EmailEntry({ changes }: { changes: AccountChanges }) {
  const { t } = useAppTranslation('profile');
  // Joined with `||` and not `??`, so an empty address in the profile also falls back to the
  // session's, and then to an empty string. The selector returns a plain string, so the entry
  // renders again only when the text itself changes.
  const address = useKalvioStore(({ me, session }) => (me?.user.email || session?.email || '').trim());
  if (isSyntheticAccountEmail(address)) return <LinkEmail changes={changes} />;
  return (
    <SettingsRow
      icon="nav-profile"
      iconTone="primary"
      title={address}
      subtitle={t('security.primaryEmail')}
      badgeLabel={t('security.verifiedBadge')}
      badgeTone="success"
    />
  );
}

/**
 * A component of its own, so that the state of the linking flow exists only while the address is
 * synthetic. Hooks may not be called conditionally, so `EmailEntry` could not call `useLinkEmail`
 * after its check.
 */
function LinkEmail({ changes }: { changes: AccountChanges }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // `step` decides which field is shown. Typed codes pass through `extractOtpDigits`, so `123-456`
  // is kept as `123456`. Going back to the address also empties the code and the notice, which
  // belonged to the address used before; that button is disabled while a request runs.
  const link = useLinkEmail(changes);
  return (
    <AccountRow
      leading={<SettingsIconTile icon="nav-profile" tone="warning" />}
      title={t('security.emailNotLinkedTitle')}
      subtitle={t('security.emailNotLinkedSubtitle')}
      action={
        <Button
          size="sm"
          variant="tonal"
          label={t(link.isOpen ? 'security.hideBtn' : 'security.linkBtn')}
          onPress={link.toggle}
          testID="account-link-email"
        />
      }
    >
      {link.isOpen && (
        <RowPanel>
          {link.info && (
            <Text role="status" style={[typography.bodySm, { color: colors.onSurface }]}>
              {link.info}
            </Text>
          )}
          {link.step === 'email' ? (
            <>
              <TextInputField
                label={t('security.emailInputLabel')}
                placeholder={t('welcome.emailPlaceholder', { ns: 'auth' })}
                value={link.address}
                onChangeText={(address) => link.edit({ address })}
                onSubmitEditing={link.handleStartLinkEmail}
                inputMode="email"
                autoComplete="email"
                autoCapitalize="none"
                autoCorrect={false}
                testID="account-email-input"
              />
              <Button
                fullWidth
                label={t('security.sendCodeBtn')}
                loading={link.isBusy}
                onPress={link.handleStartLinkEmail}
              />
            </>
          ) : (
            <>
              <TextInputField
                // Else it would be the address's field with another label, which takes no focus.
                key="code"
                autoFocus
                label={t('security.otpInputLabel', { email: link.email })}
                placeholder="000000"
                value={link.code}
                onChangeText={(text) => link.edit({ code: extractOtpDigits(text) })}
                onSubmitEditing={link.handleVerifyLinkEmail}
                inputMode="numeric"
                autoComplete="one-time-code"
                testID="account-code-input"
              />
              <Button
                fullWidth
                label={t('security.verifyAndLinkBtn')}
                loading={link.isBusy}
                onPress={link.handleVerifyLinkEmail}
              />
              <Button
                size="sm"
                variant="ghost"
                label={t('security.changeEmailBtn')}
                disabled={link.isBusy}
                onPress={() => link.edit({ step: 'email', code: '', info: null })}
              />
            </>
          )}
        </RowPanel>
      )}
    </AccountRow>
  );
}
