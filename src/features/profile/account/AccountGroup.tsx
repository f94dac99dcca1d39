/*
 * Shows one of two faces of the account section, depending on the store's `authMode`. Signed in,
 * the email, provider and passkey parts work through the one `changes` object given by the parent.
 * Otherwise a local profile row leads to signing in; it takes no props and reads what it needs
 * from the store.
 */
import { Text } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { SocialProviderConfig } from '@/data/server/types';
import { Button, SettingsGroup, SettingsIconTile, useTheme } from '@/design';
import { holdsRecords } from '@/domain/records/emptySnapshot';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountRow, RowPanel } from './AccountRow';
import { EmailEntry } from './EmailEntry';
import { PasskeySection } from './PasskeySection';
import { ProviderRows } from './ProviderRows';
import type { AccountChanges } from './useAccountChanges';

interface AccountGroupProps {
  providers: readonly SocialProviderConfig[];
  changes: AccountChanges;
}

/** How the user signs in, or that he has not. */
export function AccountGroup({ providers, changes }: AccountGroupProps) {
  const { t } = useAppTranslation('profile');
  // Any mode other than `authenticated` counts as not signed in and leads to the local profile.
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  return (
    <SettingsGroup title={t('security.accountGroup')}>
      {isSignedIn ? (
        <>
          <EmailEntry changes={changes} />
          <ProviderRows providers={providers} changes={changes} />
          <PasskeySection changes={changes} />
        </>
      ) : (
        <LocalProfile />
      )}
    </SettingsGroup>
  );
}

/**
 * The button is there in any case, while the warning above it needs local records, so an empty
 * profile is not warned about data it does not have.
 */
function LocalProfile() {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // Selects the answer and not the snapshot, so editing a record does not redraw this row as long
  // as the answer stays the same.
  const hasLocalData = useKalvioStore(({ snapshot }) => holdsRecords(snapshot));
  return (
    <AccountRow
      isLast
      leading={<SettingsIconTile icon="nav-profile" />}
      title={t('security.localProfileTitle')}
      subtitle={t('security.localProfileSubtitle')}
    >
      <RowPanel>
        {hasLocalData && (
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('security.localDataWarning')}
          </Text>
        )}
        <Button
          fullWidth
          size="sm"
          label={t('security.signInBtn')}
          onPress={() => openScreen('/(auth)/welcome')}
          testID="account-sign-in"
        />
      </RowPanel>
    </AccountRow>
  );
}
