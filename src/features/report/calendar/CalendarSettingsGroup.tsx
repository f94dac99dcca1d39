import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, SettingsCollapsibleRow, SettingsGroup, SettingsToggleRow, TextInputField } from '@/design';
import { calendar } from '@/platform/calendar';
import { useKalvioStore } from '@/store/useKalvioStore';
import { changeCalendarSettings, commitCalendarName } from './calendarActions';

/** What the events in a calendar tell, and which calendar it is. */
export function CalendarSettingsGroup() {
  const { t } = useAppTranslation('auth');
  const settings = useKalvioStore((state) => state.snapshot.calendarSettings);
  const isMasked = settings.privacyTitleMode === 'MASKED';
  return (
    <SettingsGroup title={t('calendar.groups.settings')}>
      {calendar.isSupported && (
        <SettingsToggleRow
          icon="sys-sync"
          label={t('calendar.oneWay.label')}
          subtitle={t('calendar.oneWay.subtitle')}
          value={settings.oneWayEnabled}
          onValueChange={(oneWayEnabled) => changeCalendarSettings({ oneWayEnabled })}
        />
      )}
      <CalendarNameRow name={settings.targetCalendarName} />
      <SettingsToggleRow
        isLast={!calendar.isSupported}
        icon="sys-eye-off"
        label={t('calendar.privacy.label')}
        subtitle={t(isMasked ? 'calendar.privacy.subtitleMasked' : 'calendar.privacy.subtitleFull')}
        value={isMasked}
        onValueChange={(masked) => changeCalendarSettings({ privacyTitleMode: masked ? 'MASKED' : 'FULL' })}
      />
      {calendar.isSupported && (
        <SettingsToggleRow
          isLast
          icon="nav-notifications"
          label={t('calendar.duplicateReminders.label')}
          subtitle={t('calendar.duplicateReminders.subtitle')}
          value={settings.preventDuplicateReminders}
          onValueChange={(preventDuplicateReminders) => changeCalendarSettings({ preventDuplicateReminders })}
        />
      )}
    </SettingsGroup>
  );
}

function CalendarNameRow({ name }: { name: string }) {
  const { t } = useAppTranslation('auth');
  const [isOpen, setIsOpen] = useState(false);
  const [edit, setEdit] = useState({ of: name, text: name });
  // Another device may have named it anew.
  if (edit.of !== name) setEdit({ of: name, text: name });
  const commit = () => commitCalendarName(edit.text);
  return (
    <SettingsCollapsibleRow
      icon="sys-edit"
      title={t('calendar.calendarName.title')}
      valueLabel={name}
      expanded={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      testID="calendar-name-collapsible"
    >
      <TextInputField
        label={t('calendar.calendarName.inputLabel')}
        value={edit.text}
        onChangeText={(text) => setEdit({ of: name, text })}
        onBlur={commit}
        onSubmitEditing={commit}
      />
      <Button
        size="sm"
        variant="tonal"
        label={t('calendar.calendarName.save')}
        onPress={() => {
          commit();
          setIsOpen(false);
        }}
      />
    </SettingsCollapsibleRow>
  );
}
