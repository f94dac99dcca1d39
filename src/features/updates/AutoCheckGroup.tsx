/*
 * Shows the switch for automatic update checks and keeps the choice in the preference storage as
 * '1' or '0'.
 */
import { useEffect, useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { SettingsGroup, SettingsToggleRow } from '@/design';
import { AUTO_UPDATE_CHECK_PREF_KEY } from '@/notifications/targets';
import { inBackground } from '@/store/inBackground';

/** Whether the app looks for updates by itself. */
export function AutoCheckGroup() {
  const { t } = useAppTranslation('profile');
  // The switch stands on until the storage has answered. Anything but '0' counts as on, a missing
  // entry included.
  const [stored, setStored] = useState(true);
  // Null until the user taps. A choice outranks the stored value, so a read that ends after the
  // tap cannot turn the switch back.
  const [chosen, setChosen] = useState<boolean | null>(null);

  useEffect(() => {
    inBackground(async () => {
      setStored((await secureSessionStorage.readPreference(AUTO_UPDATE_CHECK_PREF_KEY)) !== '0');
    });
  }, []);

  // The switch moves at once; saving goes on behind it.
  const choose = (isOn: boolean) => {
    setChosen(isOn);
    inBackground(() => secureSessionStorage.savePreference(AUTO_UPDATE_CHECK_PREF_KEY, isOn ? '1' : '0'));
  };
  return (
    <SettingsGroup title={t('updates.settingsGroup')}>
      <SettingsToggleRow
        isLast
        icon="sys-ota"
        label={t('updates.autoCheckLabel')}
        subtitle={t('updates.autoCheckSubtitle')}
        value={chosen ?? stored}
        onValueChange={choose}
      />
    </SettingsGroup>
  );
}
