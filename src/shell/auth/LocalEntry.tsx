import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { Banner } from '@/components/layout/Banner';
import { doublePressOver } from '@/components/presses/pressOnce';
import { useLeaveOnce } from '@/components/presses/useLeaveOnce';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { clearPendingEmailOtp } from '@/data/session/pendingEmailOtp';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';

const DESTINATIONS = {
  onboarding: '/onboarding',
  today: '/(tabs)/today',
} as const satisfies Record<string, Href>;

interface LocalEntryProps {
  /** The device keeps an account's family, which the server no longer lets in. It must stay on the screen. */
  isSessionExpired: boolean;
}

/** The two ways in that need no account: the family's data stays on this device. */
export function LocalEntry({ isSessionExpired }: LocalEntryProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { running, run } = useSingleFlight<keyof typeof DESTINATIONS>();
  const leaveOnce = useLeaveOnce();
  const [hasFailed, setHasFailed] = useState(false);

  const leaveFor = (destination: keyof typeof DESTINATIONS) => {
    const leave = async () => {
      setHasFailed(false);
      const family = isSessionExpired ? undefined : useKalvioStore.getState().continueLocally();
      await Promise.all([family, doublePressOver()]);
      // Last, when nothing of the form is still being kept.
      await clearPendingEmailOtp();
      leaveOnce(() => router.dismissTo(DESTINATIONS[destination]));
    };
    run(destination, leave).catch(() => setHasFailed(true));
  };
  const handleContinueOffline = () => leaveFor('today');
  const handleOpenOnboarding = () => leaveFor('onboarding');

  return (
    <View style={{ gap: spacing.xs }}>
      {hasFailed && <Banner tone="error" title={t('errorState.defaultTitle', { ns: 'ui' })} />}
      <Button
        fullWidth
        variant="ghost"
        label={t('welcome.continueOffline')}
        loading={running === 'today'}
        disabled={running !== null}
        onPress={handleContinueOffline}
        testID="auth-continue-offline-btn"
      />
      {!isSessionExpired && (
        <Button
          fullWidth
          variant="ghost"
          size="sm"
          label={t('welcome.openOnboarding')}
          loading={running === 'onboarding'}
          disabled={running !== null}
          onPress={handleOpenOnboarding}
          testID="auth-open-onboarding-btn"
        />
      )}
    </View>
  );
}
