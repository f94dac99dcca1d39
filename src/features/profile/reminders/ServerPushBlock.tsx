/*
 * Shows whether this device is registered for pushes of the server, and lets a signed-in user have
 * a test push sent. Badge and subtitle follow the registration in the store; the probed access
 * matters to the badge only while there is none. A press runs handleTestServerFcmPush as a single
 * flight, and the report of testServerPush is split between a text in the block and a toast.
 * Because that test registers the device again first, it can change the badge and the subtitle
 * too.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { nowTimeHHmm } from '@/core/dates';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import { Button, useTheme } from '@/design';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { openBatteryOptimizationSettings } from '@/notifications/permissions';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { testServerPush } from './serverPushTest';
import { TestBlock } from './TestBlock';
import type { ReminderProbe } from './useReminderProbe';

/**
 * Gives the state at the moment of the call and subscribes to nothing, which suits the press
 * handler. What is rendered goes through the hook instead.
 */
const getState = useKalvioStore.getState;
const services = { getState, server: kalvioApi, notifications: notificationAdapter };

/** Whether the server reaches this device, and a test of it. */
export function ServerPushBlock({ access, capabilities }: ReminderProbe) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const isRegistered = useKalvioStore((state) => state.lastPushTokenRegistered);
  const subtitle = useRegistrationText();
  // Null before the first test and while one is running; no result text is shown then.
  const [result, setResult] = useState<string | null>(null);
  const { running, run } = useSingleFlight<'test'>();

  const handleTestServerFcmPush = async () => {
    // Read at the press and not while rendering, so the request carries the token that the store
    // holds now.
    const accessToken = accessTokenOf(getState());
    // The button depends on authMode alone, so a missing token is still possible here. Leaving
    // before setResult keeps the result of an earlier test on the screen.
    if (!accessToken) {
      getState().showToast(tCore('reminders.testPushSignInRequired', { ns: 'profile' }));
      return;
    }
    // Otherwise the old result would stand beside the button while the new test is running.
    setResult(null);
    // Needs no catch: testServerPush turns a thrown error into a report about the network.
    const report = await testServerPush(services, accessToken);
    setResult(report.result);
    getState().showToast(report.toast);
  };
  // Registration is asked first and outweighs the access. Without it, granted access gives the
  // waiting badge, and every other status the one for no access. The const assertions keep tone
  // and text key as literal types for TestBlock and t.
  const state = () => {
    if (isRegistered) return { tone: 'success', badge: 'reminders.serverPushBadgeActive' } as const;
    return access.status === 'granted'
      ? ({ tone: 'warning', badge: 'reminders.serverPushBadgeWaiting' } as const)
      : ({ tone: 'error', badge: 'reminders.serverPushBadgeNoAccess' } as const);
  };
  const { tone, badge } = state();
  // Only an explicit false brings up the battery button; a missing value does not.
  const isRestricted = capabilities.isIgnoringBatteryOptimizations === false;
  return (
    <TestBlock
      icon="sys-sync"
      tone={tone}
      title={t('reminders.serverPushTitle')}
      subtitle={subtitle}
      badgeLabel={t(badge)}
    >
      {result && (
        <Text role="status" style={[typography.bodySm, { color: colors.onSurface }]}>
          {result}
        </Text>
      )}
      {(isSignedIn || isRestricted) && (
        <View style={[styles.buttons, { gap: spacing.sm }]}>
          {isSignedIn && (
            <Button
              size="sm"
              variant="tonal"
              icon="nav-notifications"
              label={t(running ? 'reminders.sendingBtn' : 'reminders.serverPushTestBtn')}
              loading={running !== null}
              onPress={() => inBackground(() => run('test', handleTestServerFcmPush))}
            />
          )}
          {isRestricted && (
            <Button
              size="sm"
              variant="outline"
              icon="nav-settings"
              label={t('reminders.batteryUnrestrictedBtn')}
              onPress={() => inBackground(openBatteryOptimizationSettings)}
            />
          )}
        </View>
      )}
    </TestBlock>
  );
}

/** Says since when the server knows this device, or why it does not. */
function useRegistrationText(): string {
  const { t } = useAppTranslation('profile');
  const isRegistered = useKalvioStore((state) => state.lastPushTokenRegistered);
  const syncedAtMs = useKalvioStore((state) => state.lastPushTokenSyncMs);
  const error = useKalvioStore((state) => state.lastPushTokenError);
  // A stored error counts only while the device is not registered. An empty one gives way to the
  // general text, hence || and not ??.
  if (!isRegistered) return error || t('reminders.serverPushNeedsPerm');
  // Registered without a known sync time is a valid state and gets a text without a time.
  return syncedAtMs === null
    ? t('reminders.serverPushRegistered')
    : t('reminders.serverPushRegisteredWithSync', { time: nowTimeHHmm(syncedAtMs) });
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', flexWrap: 'wrap' } });
