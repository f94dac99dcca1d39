/*
 * Gathers the settings for the sound, the quiet hours, the repeat and the early reminder in one
 * group. The repeat and early reminder rows take their open state from the caller's openRow, each
 * under its own key, while the quiet hours show their pickers whenever they are switched on. A
 * change made here is saved at once as a patch with just the fields concerned, and the rows then
 * show what the store holds.
 */
import { StyleSheet, View } from 'react-native';
import type { OpenRow } from '@/components/settings/useOpenRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsDropdownRow, SettingsGroup, SettingsToggleRow, TimePickerField, useTheme } from '@/design';
import type { AlarmCapabilities } from '@/notifications/types';
import { useKalvioStore } from '@/store/useKalvioStore';
import { MelodyPicker } from '../melody/MelodyPicker';
import { PreReminderRow } from './PreReminderRow';
import { type QuietEdge, quietTimePatch, quietWindow } from './quietHours';
import { saveReminders } from './saveReminders';

/**
 * The dropdown works with string keys, so the stored null needs one of its own that can't be taken
 * for a number of minutes.
 */
const NO_REPEAT = 'off';
const REPEAT_MINUTES = [5, 10, 15, 30];

interface SoundAndScheduleGroupProps {
  capabilities: AlarmCapabilities;
  openRow: OpenRow;
}

/** What reminders sound like, and when they come besides the time of the intake. */
export function SoundAndScheduleGroup({ capabilities, openRow }: SoundAndScheduleGroupProps) {
  const { t } = useAppTranslation('profile');
  // Selects the single field, so changes of other reminder settings don't render the group again
  // on its account.
  const repeatAfterMinutes = useKalvioStore(({ snapshot }) => snapshot.reminderSettings.repeatAfterMinutes);
  // Turns the key back into what is stored: "15" becomes 15 and "off" becomes null. Without the
  // check for NO_REPEAT, Number would make NaN of "off".
  const chooseRepeat = (key: string) => {
    // Closes the list right at the choice, without waiting for the save.
    openRow.closeRow();
    saveReminders({ repeatAfterMinutes: key === NO_REPEAT ? null : Number(key) });
  };
  return (
    <SettingsGroup title={t('reminders.soundAndScheduleGroup')}>
      <MelodyPicker capabilities={capabilities} />
      <QuietHoursRow />
      <SettingsDropdownRow
        {...openRow.rowOf('repeat')}
        icon="sched-repeat"
        title={t('reminders.repeatOnMissLabel')}
        value={repeatAfterMinutes === null ? NO_REPEAT : String(repeatAfterMinutes)}
        options={[
          { key: NO_REPEAT, label: t('reminders.repeatOff'), hint: t('reminders.repeatOffHint') },
          ...REPEAT_MINUTES.map((mins) => ({
            key: String(mins),
            label: t('reminders.repeatAfterMins', { mins }),
          })),
        ]}
        onSelect={chooseRepeat}
        testID="reminders-repeat"
      />
      <PreReminderRow {...openRow.rowOf('pre')} />
    </SettingsGroup>
  );
}

function QuietHoursRow() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const settings = useKalvioStore((state) => state.snapshot.reminderSettings);
  const { quietHoursEnabled } = settings;
  // Hours and minutes are stored as separate numbers; 21 and 5 come back as "21:05", the form that
  // the subtitle and the pickers take.
  const { start, end } = quietWindow(settings);
  // Takes the edge first and returns the handler for its picker. "21:30" picked as the start saves
  // hour 21 and minute 30 of the start, and leaves the end out of the patch.
  const saveTime = (edge: QuietEdge) => (timeHHmm: string) => {
    const patch = quietTimePatch(edge, timeHHmm);
    // The patch is null when the text holds no hour and minute; the saved time then stays.
    if (patch) saveReminders(patch);
  };
  // The switch saves its flag alone, so the chosen times are not part of what switching off
  // changes.
  return (
    <SettingsToggleRow
      icon="sys-moon"
      label={t('reminders.quietHoursLabel')}
      subtitle={quietHoursEnabled ? `${start} – ${end}` : t('reminders.quietHoursOff')}
      value={quietHoursEnabled}
      onValueChange={(isOn) => saveReminders({ quietHoursEnabled: isOn })}
      testID="quiet-hours"
    >
      {quietHoursEnabled && (
        <View style={[styles.times, { gap: spacing.md }]}>
          <TimePickerField
            label={t('reminders.quietStartLabel')}
            value={start}
            onChange={saveTime('start')}
            containerStyle={styles.time}
            testID="quiet-start"
          />
          <TimePickerField
            label={t('reminders.quietEndLabel')}
            value={end}
            onChange={saveTime('end')}
            containerStyle={styles.time}
            testID="quiet-end"
          />
        </View>
      )}
    </SettingsToggleRow>
  );
}

/**
 * The equal flex gives both pickers half of the row each.
 */
const styles = StyleSheet.create({
  times: { flexDirection: 'row' },
  time: { flex: 1, minWidth: 0 },
});
