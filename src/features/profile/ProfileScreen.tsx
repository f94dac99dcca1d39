/*
 * Lays out the profile's groups in two columns and owns the two overlays that they open.
 * `useAccount` is called once here and its result is handed to the groups that need it, so that
 * they show the same account. A press on support or sign-out only raises a flag; the sheet and the
 * dialog, which stand outside the scrolled content, follow that flag and lower it through
 * `onClose`. Mounting the screen also starts two background updates in the store.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { TwoColumns } from '@/components/layout/TwoColumns';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { SignOutDialog } from './account/SignOutDialog';
import { SupportProjectSheet } from './support/SupportProjectSheet';
import { AccountAppGroup } from './tab/AccountAppGroup';
import { AppearanceGroup } from './tab/AppearanceGroup';
import { FamilyDataGroup } from './tab/FamilyDataGroup';
import { IdentityCard } from './tab/IdentityCard';
import { LegalGroup } from './tab/LegalGroup';
import { NotificationsGroup } from './tab/NotificationsGroup';
import { PermissionsBanner, UpdateBanner } from './tab/ProfileBanners';
import { ProfileFooter } from './tab/ProfileFooter';
import { ProfileHeader } from './tab/ProfileHeader';
import { ProfileTiles } from './tab/ProfileTiles';
import { useAccount } from './tab/useAccount';

/**
 * Decides only the space below the content: 48 from a width of 960 up, 112 under it. `TwoColumns`
 * is not given this number, so changing it does not move the point where the columns break.
 */
const WIDE = 960;
const SPACE_BELOW = { wide: 48, narrow: 112 };

/**
 * A getter rather than a stored state: each `store()` call sees the state of that moment, and
 * reading it does not make the screen redraw.
 */
const store = useKalvioStore.getState;

/** The user's own settings, and the way to all others. */
export function ProfileScreen() {
  const { componentSizes, spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const isWide = useWindowDimensions().width >= WIDE;
  const account = useAccount();
  const [isSupportOpen, setIsSupportOpen] = useState(false);
  // Raised only through the footer, which gets a handler when the user is signed in and undefined
  // otherwise.
  const [asksToSignOut, setAsksToSignOut] = useState(false);

  // The empty dependency list ties this to mounting, so a redraw or a change of account does not
  // repeat it. The effect waits for neither task, and the page is first drawn with what the store
  // already holds.
  useEffect(() => {
    inBackground(() => store().reconcileDerivedAchievements());
    inBackground(() => store().refreshPermissionsHealth());
  }, []);

  return (
    <View style={styles.screen}>
      <ProfileHeader isSignedIn={account.isSignedIn} />
      <ScrollView
        contentContainerStyle={{
          padding: spacing.lg,
          paddingBottom: isWide ? SPACE_BELOW.wide : SPACE_BELOW.narrow,
        }}
      >
        <TwoColumns
          narrowest={componentSizes.maxContentWidth}
          left={
            <>
              <IdentityCard account={account} />
              <UpdateBanner />
              <PermissionsBanner />
              <ProfileTiles accountKey={account.accountKey} />
              <NotificationsGroup />
              <AppearanceGroup />
            </>
          }
          right={
            <>
              <FamilyDataGroup member={account.member} />
              <AccountAppGroup account={account} onSupport={() => setIsSupportOpen(true)} />
              <LegalGroup />
              <ProfileFooter onSignOut={account.isSignedIn ? () => setAsksToSignOut(true) : undefined} />
            </>
          }
        />
      </ScrollView>
      <SupportProjectSheet
        visible={isSupportOpen}
        onClose={() => setIsSupportOpen(false)}
        isSupporter={account.isSupporter}
        cloudTipsUrl={account.cloudTipsUrl}
        boostyUrl={account.boostyUrl}
        onToast={(message) => store().showToast(message)}
      />
      <SignOutDialog
        visible={asksToSignOut}
        title={t('main.logoutConfirmTitle')}
        message={t('main.logoutConfirmMessage')}
        confirmLabel={t('main.logoutConfirmAction')}
        onClose={() => setAsksToSignOut(false)}
      />
    </View>
  );
}

/**
 * Bounds the height of the screen, without which the scroll view could grow with its content
 * instead of scrolling.
 */
const styles = StyleSheet.create({ screen: { flex: 1 } });
