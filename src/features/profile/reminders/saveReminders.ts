import type { ReminderSettings } from '@/domain/records/settings';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Saves the changed fields at once: the reminder settings have no save button. */
export function saveReminders(patch: Partial<ReminderSettings>): void {
  startSaving(() => useKalvioStore.getState().updateReminderSettings(patch));
}
