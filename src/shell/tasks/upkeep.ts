import { AUTO_UPDATE_CHECK_PREF_KEY } from '@/notifications/targets';
import { inBackground } from '@/store/inBackground';
import { wakingDayIso } from '@/store/storeHelpers';
import type { ShellServices } from '../shellServices';
import { endAll, onForeground, onNewDay } from './onForeground';

const FIRST_CHECK_MS = 2500;
const BETWEEN_CHECKS_MS = 30 * 60_000;
const BETWEEN_SYNCS_MS = 10_000;

/** Keeps the app, the planned intakes and the family's data up to date while it is used. */
export function createUpkeep({ getState, notifications, preferences }: ShellServices) {
  let lastUpdateCheckAtMs = 0;
  let lastForegroundSyncAtMs = 0;

  function checkUpdates() {
    lastUpdateCheckAtMs = Date.now();
    inBackground(() => getState().checkAppUpdates());
  }

  async function runCheck(): Promise<void> {
    if (Date.now() - lastUpdateCheckAtMs < BETWEEN_CHECKS_MS) return;
    const wanted = await preferences.readPreference(AUTO_UPDATE_CHECK_PREF_KEY);
    if (wanted !== '0') checkUpdates();
  }

  function syncSometimes() {
    if (getState().authMode !== 'authenticated') return;
    if (Date.now() - lastForegroundSyncAtMs < BETWEEN_SYNCS_MS) return;
    lastForegroundSyncAtMs = Date.now();
    inBackground(() => getState().syncNow());
  }

  const planIntakes = () => inBackground(() => getState().ensureRollingSlotsAndAlarms());

  return {
    /** Gives its end. */
    start(): () => void {
      const timer = setTimeout(() => inBackground(runCheck), FIRST_CHECK_MS);
      return endAll(
        () => clearTimeout(timer),
        // The server says that there is one: no need to wait, nor to ask whether to look.
        notifications.subscribeForegroundUpdatePush(checkUpdates),
        onForeground(() => {
          getState().catchUpWithToday();
          inBackground(runCheck);
          planIntakes();
          syncSometimes();
        }),
        // Browsers are left open for days: pauses end at midnight, and as-needed courses get a new day.
        onNewDay(planIntakes),
        // A page on the kitchen wall is never returned to. Until three, last evening's doses are still being marked.
        onNewDay(() => getState().catchUpWithToday(), wakingDayIso),
      );
    },
  };
}
