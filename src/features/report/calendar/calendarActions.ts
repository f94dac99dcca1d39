import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { syncSnapshotToNativeCalendar } from '@/data/deviceCalendar/syncSnapshot';
import { downloadOrShareTextFile } from '@/data/export/exportFiles';
import type { CalendarSettings } from '@/domain/records/settings';
import { startSaving } from '@/shell/saving/startSaving';
import { resolveStoreViewer } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { exportOnce } from '../exportOnce';
import { generateCalendarIcs } from './calendarFile';

export function handleExportIcs(): Promise<void> {
  return exportOnce('calendar file', async () => {
    const { snapshot, showToast } = useKalvioStore.getState();
    let isShared = false;
    try {
      const viewer = resolveStoreViewer(useKalvioStore.getState());
      const file = generateCalendarIcs(snapshot, snapshot.calendarSettings, viewer);
      isShared = await downloadOrShareTextFile('kalvio-schedule.ics', file, 'text/calendar;charset=utf-8');
    } catch (error) {
      logger.warn('Calendar', String(error));
    }
    showToast(text(isShared ? 'calendar.toasts.icsSaved' : 'calendar.toasts.icsFailed'));
  });
}

export function handleNativeCalendarSync(setIsSyncing: (isSyncing: boolean) => void): Promise<void> {
  return exportOnce('device calendar', async () => {
    const { snapshot, showToast } = useKalvioStore.getState();
    setIsSyncing(true);
    try {
      const viewer = resolveStoreViewer(useKalvioStore.getState());
      const result = await syncSnapshotToNativeCalendar(snapshot, snapshot.calendarSettings, viewer);
      showToast(
        result.ok
          ? text('calendar.toasts.syncedEvents', result.created + result.followed)
          : text('calendar.toasts.permissionDenied'),
      );
    } catch (error) {
      logger.warn('Calendar', String(error));
      showToast(tCore('errorState.defaultTitle', { ns: 'ui' }));
    }
    setIsSyncing(false);
  });
}

export function changeCalendarSettings(patch: Partial<CalendarSettings>): void {
  startSaving(() => useKalvioStore.getState().updateCalendarSettings(patch));
}

/** Takes the name over unless it is empty or the one that holds already. */
export function commitCalendarName(entered: string): void {
  const targetCalendarName = entered.trim();
  const { calendarSettings } = useKalvioStore.getState().snapshot;
  if (targetCalendarName && targetCalendarName !== calendarSettings.targetCalendarName) {
    changeCalendarSettings({ targetCalendarName });
  }
}

function text(key: TextKey<'auth'>, count?: number): string {
  return tCore(key, { ns: 'auth', count });
}
