import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import type { NotificationAdapter, RecurringAlarmTemplate, ReminderAlarm } from '../types';
import type { Device } from './device';
import { createNewestTaskQueue } from './newestTask';
import { createPlainReminders } from './plainReminders';

/**
 * Hands the reminder plan to the alarm module, or posts it as plain notifications where there is none.
 *
 * Each plan replaces the one before, so they go one at a time and the newest always goes last: an older one
 * would ring for intakes that are already taken. Cancelling waits its turn too: nothing is left after a sign-out.
 */
export function createAlarmHandover(
  device: Device,
  alarmModule: KalvioAlarmModule | null,
): Pick<NotificationAdapter, 'syncScheduledAlarms' | 'cancelAllAlarms'> {
  const queue = createNewestTaskQueue();
  const plainReminders = createPlainReminders(device);

  return {
    syncScheduledAlarms: (alarms, templates, plannedThroughMillis, findFirstUnplanned, findJustDue) =>
      queue.replaceable(async () => {
        if (alarmModule) {
          try {
            const taken = await handToModule(alarmModule, alarms, templates, plannedThroughMillis);
            await plainReminders.cancelAll();
            return taken;
          } catch {
            // Its earlier alarms may ring as well: rather a doubled reminder than a missing one.
          }
        }
        return plainReminders.handOver(alarms, findFirstUnplanned?.() ?? [], findJustDue?.() ?? []);
      }, 0),
    cancelAllAlarms: () =>
      queue.certain(async () => {
        await plainReminders.cancelAll();
        if (!alarmModule) return;
        if (!alarmModule.cancelAllAlarms) throw new Error('This alarm module cannot cancel its alarms');
        await alarmModule.cancelAllAlarms().catch(() => {});
      }),
  };
}

async function handToModule(
  alarmModule: KalvioAlarmModule,
  alarms: readonly ReminderAlarm[],
  templates: readonly RecurringAlarmTemplate[] | undefined,
  plannedThroughMillis = 0,
): Promise<number> {
  // Before the plan: from its end on the module goes by the templates.
  if (templates) await alarmModule.saveRecurringAlarmTemplates?.(JSON.stringify(templates));

  const plan = JSON.stringify(alarms.map(enrichAlarmForNative));
  if (plannedThroughMillis > 0 && alarmModule.scheduleAlarmsWithHorizon) {
    return alarmModule.scheduleAlarmsWithHorizon(plan, plannedThroughMillis);
  }
  if (!alarmModule.scheduleAlarms) throw new Error('This alarm module takes no alarms');
  return alarmModule.scheduleAlarms(plan);
}

/** The module needs the medicine's plain name; alarms say it apart only where `medicationName` holds more. */
export function enrichAlarmForNative<
  Alarm extends Pick<ReminderAlarm, 'medicationName' | 'rawMedicationName'>,
>(alarm: Alarm): Alarm {
  return alarm.rawMedicationName ? alarm : { ...alarm, rawMedicationName: alarm.medicationName };
}
