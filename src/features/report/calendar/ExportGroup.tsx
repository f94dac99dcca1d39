import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { listUpcomingCareEvents, listUpcomingIntakes } from '@/data/deviceCalendar/upcoming';
import { Button, SettingsGroup, SettingsRow } from '@/design';
import { calendar } from '@/platform/calendar';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { handleExportIcs, handleNativeCalendarSync } from './calendarActions';

/** The ways out for the family's schedule. */
export function ExportGroup() {
  const { t } = useAppTranslation('auth');
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const intakeSlots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const { viewer } = useViewer();
  const today = useTodayIso();
  const [isSyncing, setIsSyncing] = useState(false);

  const intakes = listUpcomingIntakes({ members, medications, intakeSlots }, viewer, today);
  const events = listUpcomingCareEvents({ members, careEvents }, today);
  return (
    <SettingsGroup title={t('calendar.groups.export')}>
      <SettingsRow
        isLast={!calendar.isSupported}
        icon="sys-calendar"
        iconTone="primary"
        title={t('calendar.icsRow.title')}
        subtitle={`${t('calendar.counts.slots', { count: intakes.length })} · ${t('calendar.counts.careEvents', { count: events.length })}`}
        rightSlot={
          <Button
            size="sm"
            label={t('calendar.icsRow.action')}
            onPress={() => void handleExportIcs()}
            testID="calendar-export-ics-btn"
          />
        }
      />
      {calendar.isSupported && (
        <SettingsRow
          isLast
          icon="sys-sync"
          title={t('calendar.deviceRow.title')}
          subtitle={t('calendar.deviceRow.subtitle')}
          rightSlot={
            <Button
              size="sm"
              variant="tonal"
              label={t('calendar.deviceRow.action')}
              loading={isSyncing}
              onPress={() => void handleNativeCalendarSync(setIsSyncing)}
              testID="calendar-native-sync-btn"
            />
          }
        />
      )}
    </SettingsGroup>
  );
}
