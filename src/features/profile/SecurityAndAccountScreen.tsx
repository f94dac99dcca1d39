/*
 * Gathers the account's groups in two columns and shows their failures in one place.
 * `useAccountChanges` is called once and its result is passed to the groups, so an error set by
 * one of them appears in the banner between the header and the scrolled page. `useAccountLists`
 * supplies the providers and sessions, and the sessions row hands its changes back through
 * `setSessions`. The data management group can also report that a transfer is needed, which adds a
 * button under the banner.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TwoColumns, WIDEST_PAGE } from '@/components/layout/TwoColumns';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, Button, KeyboardAwareFormScroll, ScreenHeader, SettingsGroup, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { openScreen } from '@/shell/navigation/openScreen';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountGroup } from './account/AccountGroup';
import { BackupsGroup } from './account/BackupsGroup';
import { DataManagementGroup } from './account/DataManagementGroup';
import { ProtectionRow } from './account/ProtectionRow';
import { SessionsRow } from './account/SessionsRow';
import { useAccountChanges } from './account/useAccountChanges';
import { useAccountLists } from './account/useAccountLists';

/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

/** The account: signing in, other devices, backups, and the ways out. */
export function SecurityAndAccountScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // Decides only about the sessions row. The protection row below it is drawn in either case.
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const changes = useAccountChanges();
  const { providers, sessions, setSessions } = useAccountLists();
  // Shows nothing by itself: the transfer button stands inside the error block, so it takes both
  // an error and this flag to bring it up.
  const [isTransferNeeded, setIsTransferNeeded] = useState(false);

  // Runs on mounting. The arrow function hands on whatever `inBackground` returns, and React takes
  // an effect's return value for its cleanup, so that must remain undefined or a function.
  useEffect(() => inBackground(() => useKalvioStore.getState().refreshStorageSecurityStatus()), []);

  // Called as a plain function, not used as a component. A component defined within the render
  // would be a new type at every redraw, and React would mount its groups afresh and drop their
  // state.
  const renderLeftColumn = () => (
    <>
      <AccountGroup providers={providers} changes={changes} />
      <SettingsGroup title={t('security.devicesAndProtectionGroup')}>
        {isSignedIn && <SessionsRow sessions={sessions} onChange={setSessions} changes={changes} />}
        <ProtectionRow />
      </SettingsGroup>
    </>
  );
  const renderRightColumn = () => (
    <>
      <BackupsGroup changes={changes} />
      <DataManagementGroup changes={changes} onTransferNeeded={setIsTransferNeeded} />
    </>
  );
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('security.screenTitle')} onBack={() => safeGoBack(router, '/(tabs)/profile')} />
      {/* Above the page, which may be scrolled to the button that failed. */}
      {changes.error && (
        <View style={[styles.error, { gap: spacing.sm, padding: spacing.lg, paddingBottom: 0 }]}>
          <Banner tone="error" title={t('security.operationErrorTitle')} message={changes.error} />
          {isTransferNeeded && (
            <Button
              fullWidth
              size="sm"
              variant="tonal"
              label={t('security.transferOrganizerBtn')}
              onPress={() => openScreen('/family/settings')}
              testID="account-transfer"
            />
          )}
        </View>
      )}
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={{ padding: spacing.lg }}
      >
        <TwoColumns left={renderLeftColumn()} right={renderRightColumn()} />
      </KeyboardAwareFormScroll>
    </SafeAreaView>
  );
}

/**
 * The error block is capped at `WIDEST_PAGE` and centred, so on a very wide window the banner does
 * not run from edge to edge.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  error: { width: '100%', maxWidth: WIDEST_PAGE, alignSelf: 'center' },
});
