import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { Banner } from '@/components/layout/Banner';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import { doublePressOver } from './doublePress';
import { useLeaveOnce } from './useLeaveOnce';
import { useSingleFlight } from './useSingleFlight';

const DESTINATIONS = {
  onboarding: '/onboarding',
  today: '/(tabs)/today',
} as const satisfies Record<string, Href>;

/** The two ways in that need no account: the family's data stays on this device. */
export function LocalEntry() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { running, run } = useSingleFlight<keyof typeof DESTINATIONS>();
  const leaveOnce = useLeaveOnce();
  const [hasFailed, setHasFailed] = useState(false);

  const leaveFor = (destination: keyof typeof DESTINATIONS) => {
    const leave = async () => {
      setHasFailed(false);
      await Promise.all([useKalvioStore.getState().continueLocally(), doublePressOver()]);
      leaveOnce(() => router.replace(DESTINATIONS[destination]));
    };
    run(destination, leave).catch(() => setHasFailed(true));
  };

  return (
    <View style={{ gap: spacing.md }}>
      {hasFailed && <Banner tone="error" title={t('errorState.defaultTitle', { ns: 'ui' })} />}
      <Button
        fullWidth
        size="lg"
        label={t('welcome.openOnboarding')}
        loading={running === 'onboarding'}
        disabled={running !== null}
        onPress={() => leaveFor('onboarding')}
        testID="auth-open-onboarding-btn"
      />
      <Button
        fullWidth
        variant="ghost"
        label={t('welcome.continueOffline')}
        loading={running === 'today'}
        disabled={running !== null}
        onPress={() => leaveFor('today')}
        testID="auth-continue-offline-btn"
      />
    </View>
  );
}
