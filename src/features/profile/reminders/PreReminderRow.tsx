/*
 * Shows the row that switches the early reminder on and off and sets how many minutes ahead it
 * comes. The saved settings come from the store; only the text of the field is kept here. The
 * switch and the chips save through saveReminders, while the field is saved when it is submitted
 * or its button is pressed, and only that way ends with a toast. The switch and the field both
 * read the text by MINUTES_RULE, so neither saves a text that isn't a whole number from 1 to 180.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldRow } from '@/components/forms/FieldRow';
import { FigureField } from '@/components/forms/FigureField';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Chip, SettingsCollapsibleRow, ToggleSwitch, useTheme } from '@/design';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { DEFAULT_PRE_REMINDER_MINUTES, MINUTES_RULE, minutesForSwitch, minutesToApply } from './preReminder';
import { saveReminders } from './saveReminders';

/**
 * Each has to fit MINUTES_RULE, because a chosen number goes into the field and the switch reads
 * it back from there. Stored minutes that are not listed, such as 45, leave all chips unselected.
 */
const CHOICES = [5, 10, 15, 30, 60];

interface PreReminderRowProps {
  expanded: boolean;
  onToggle: () => void;
}

/** A quiet reminder before the one at the time of the intake. */
export function PreReminderRow(row: PreReminderRowProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const { preReminderEnabled, preReminderMinutes } = useKalvioStore(
    (state) => state.snapshot.reminderSettings,
  );
  const minutes = preReminderMinutes ?? DEFAULT_PRE_REMINDER_MINUTES;
  // The stored minutes fill the field on the first render only. Later changes of the setting don't
  // reach the text, so choose and apply set it themselves.
  const [typed, setTyped] = useState(String(minutes));

  // Saves the minutes when switching off as well. With 45 typed but not applied and 30 stored, 45
  // is saved; with 999 typed, the 30 stays.
  const toggle = (isOn: boolean) =>
    saveReminders({
      preReminderEnabled: isOn,
      preReminderMinutes: minutesForSwitch(typed, preReminderMinutes),
      // The reminder at the time of the intake itself would come early otherwise.
      advanceMinutes: 0,
    });
  const choose = (mins: number) => {
    // The switch prefers the text to the stored minutes: an old 45 left in the field would replace
    // a chosen 10 at the next switching.
    setTyped(String(mins));
    saveReminders({ preReminderMinutes: mins });
  };
  const apply = () => {
    const mins = minutesToApply(typed);
    // A text such as "500" or "soon" ends here: nothing is saved, and the text stays for
    // correction.
    if (mins === null) return;
    // An emptied field is applied as 15, and this makes the 15 visible as text.
    setTyped(String(mins));
    startSaving(async () => {
      const { updateReminderSettings, showToast } = useKalvioStore.getState();
      // Awaited before the toast, so a failed update doesn't announce that the minutes were saved.
      await updateReminderSettings({ preReminderEnabled: true, preReminderMinutes: mins });
      showToast(tCore('reminders.preReminderSavedToast', { ns: 'profile', mins }));
    });
  };
  return (
    <SettingsCollapsibleRow
      {...row}
      isLast
      icon="nav-schedule"
      title={t('reminders.preReminderTitle')}
      valueLabel={
        preReminderEnabled ? t('reminders.preReminderBeforeMins', { mins: minutes }) : t('reminders.stateOff')
      }
      testID="pre-reminder"
    >
      <ToggleSwitch
        label={t('reminders.preReminderToggleLabel')}
        subtitle={t('reminders.preReminderToggleSubtitle')}
        value={preReminderEnabled}
        onValueChange={toggle}
        testID="pre-reminder-switch"
      />
      {preReminderEnabled && (
        <>
          <View style={[styles.chips, { gap: spacing.sm }]}>
            {CHOICES.map((mins) => (
              <Chip
                key={mins}
                label={t('reminders.preReminderBeforeMins', { mins })}
                selected={mins === minutes}
                onPress={() => choose(mins)}
              />
            ))}
          </View>
          <FieldRow style={{ gap: spacing.sm }}>
            <FigureField
              label={t('reminders.preReminderCustomLabel')}
              placeholder={String(DEFAULT_PRE_REMINDER_MINUTES)}
              value={typed}
              rule={MINUTES_RULE}
              optional
              onChangeText={setTyped}
              onSubmitEditing={apply}
              containerStyle={styles.field}
            />
            <Button variant="tonal" label={t('reminders.applyBtn')} onPress={apply} />
          </FieldRow>
        </>
      )}
    </SettingsCollapsibleRow>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  field: { flex: 1, minWidth: 0 },
});
