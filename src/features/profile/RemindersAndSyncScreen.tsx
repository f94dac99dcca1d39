/*
 * Brings together the reminder settings, the warnings about delivery and the way to the
 * permissions. One `useReminderProbe` result serves the warnings, the sound and schedule group and
 * the delivery group, so that they judge the device alike. The `useOpenRow` result is shared in
 * the same way by two groups that stand in different columns.
 */
import { router } from 'expo-router';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TwoColumns } from '@/components/layout/TwoColumns';
import { useOpenRow } from '@/components/settings/useOpenRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { KeyboardAwareFormScroll, ScreenHeader, SettingsGroup, SettingsRow, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { systemSettings } from '@/platform/systemSettings';
import { openPermissions } from './openPermissions';
import { DeliveryGroup } from './reminders/DeliveryGroup';
import { DeliveryWarnings } from './reminders/DeliveryWarnings';
import { GeneralGroup } from './reminders/GeneralGroup';
import { SoundAndScheduleGroup } from './reminders/SoundAndScheduleGroup';
import { useReminderProbe } from './reminders/useReminderProbe';

/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

/** How the family's reminders behave, and whether they arrive on this device. */
export function RemindersAndSyncScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // Called here and passed down, because a group that called the hook itself could hold a result
  // out of step with the warnings.
  const probe = useReminderProbe();
  // Kept above both columns, since the groups that use it are siblings and have no other common
  // owner for the open row.
  const openRow = useOpenRow();
  // The space below is given as `extraBottomPadding`, so the content style holds only the even
  // padding. In the last row only the title depends on `systemSettings.isSupported`; the press
  // leads to `openPermissions` either way.
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('reminders.screenTitle')} onBack={() => safeGoBack(router, '/(tabs)/profile')} />
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={{ padding: spacing.lg }}
      >
        <TwoColumns
          left={
            <>
              <DeliveryWarnings capabilities={probe.capabilities} />
              <GeneralGroup />
              <SoundAndScheduleGroup capabilities={probe.capabilities} openRow={openRow} />
            </>
          }
          right={
            <>
              <DeliveryGroup probe={probe} openRow={openRow} />
              <SettingsGroup title={t('reminders.systemAccessGroup')}>
                <SettingsRow
                  isLast
                  icon="nav-settings"
                  title={
                    systemSettings.isSupported
                      ? t('reminders.androidPermissionsTitle')
                      : t('permissions.headerTitleReturn', { ns: 'auth' })
                  }
                  rightValue={t('reminders.openBtn')}
                  onPress={openPermissions}
                />
              </SettingsGroup>
            </>
          }
        />
      </KeyboardAwareFormScroll>
    </SafeAreaView>
  );
}

/**
 * Fills the window, so the header keeps its place and the form scrolls in the rest.
 */
const styles = StyleSheet.create({ screen: { flex: 1 } });
