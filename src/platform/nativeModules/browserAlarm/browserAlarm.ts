import { permissions } from '../../permissions';
import type { SecureStore } from '../../secureStore/types';
import { emitNativeEvent, hasNativeListeners } from '../browserEvents';
import type { KalvioAlarmModule } from '../types';
import { type AlarmState, EMPTY_STATE, type PageAlarm } from './alarmRecords';
import { createAlarmStore } from './alarmStore';
import { isPageLocale, type PageLocale } from './alarmTexts';
import { LONGEST_BETWEEN_LOOKS_MS, nextLookAt, takeDue } from './dueAlarms';
import { MELODY_KEYS, playMelody, readyPlayer, stopMelody } from './melodies';
import {
  closeSystemNotifications,
  closeThoseOfPastDays,
  listenToWorker,
  listShownSlotIds,
  mayShowNotifications,
  prepareSystemNotifications,
  readPressedActions,
  removePressedActions,
  showSystemNotification,
} from './systemNotifications';

/** What came due in the moment before the page was opened rings; the rest came due while it was closed. */
const OPENING_MS = 90_000;
/** A page whose app does not run leaves alarms this long to one where it does: that shows them in the app too. */
const OTHERS_FIRST_MS = 3000;
const VIBRATION = [0, 260, 140, 260];
/** The notification waits this long for the melody. Then it makes the sound itself. */
const MELODY_BEGINS_MS = 1000;

/**
 * The alarm module of a page. It rings while the page is open, and behaves like the phone's in all that the app
 * can see. Timers may come late, the machine may sleep, the clock may leap, other pages may be open: each look
 * takes what is due from the stored state, so an alarm rings once.
 */
export function startBrowserAlarm(storage: SecureStore): KalvioAlarmModule {
  const store = createAlarmStore(storage);
  let alarmTimer: ReturnType<typeof setTimeout> | undefined;
  let lookTimer: ReturnType<typeof setInterval> | undefined;

  /** Sets the clock for the state, and rings what was taken from it. */
  function proceed({ state, ringing = [] }: { state: AlarmState; ringing?: PageAlarm[] }): void {
    clearTimeout(alarmTimer);
    clearInterval(lookTimer);
    if (state.alarms.length > 0 || state.templates.length > 0) {
      const now = Date.now();
      alarmTimer = setTimeout(look, Math.max(0, nextLookAt(state, now) - now));
      // A timer stands still while the machine sleeps, and knows nothing of a changed clock.
      lookTimer = setInterval(look, LONGEST_BETWEEN_LOOKS_MS);
    }
    void ring(ringing, state);
  }

  async function look(): Promise<void> {
    if (!hasNativeListeners('KalvioIntakeDue')) {
      await new Promise((resolve) => setTimeout(resolve, OTHERS_FIRST_MS));
    }
    const now = Date.now();
    proceed(await store.change((state) => takeDue(state, now)));
  }

  async function change(changes: (state: AlarmState) => Partial<AlarmState>): Promise<void> {
    proceed(await store.change((state) => ({ state: { ...state, ...changes(state) } })));
  }

  async function replacePlan(alarmsJson: string, plannedThroughMillis: number | null): Promise<number> {
    const alarms: PageAlarm[] = JSON.parse(alarmsJson);
    const now = Date.now();
    proceed(
      await store.change((state) => {
        // The new plan begins now. What was due before rings, though its timer is late.
        const due = takeDue(state, now);
        return { ...due, state: { ...due.state, alarms, plannedThroughMillis } };
      }),
    );
    if (alarms.length > 0) void prepareSystemNotifications();
    return alarms.length;
  }

  let lastTakeOver = Promise.resolve();

  /** Takes over the buttons pressed on notifications, once each, and tells the app. */
  function takeOverPressed(): Promise<void> {
    lastTakeOver = lastTakeOver
      .then(async () => {
        const pressed = await readPressedActions();
        if (pressed.length === 0) return;
        await store.change((state) => ({ state: { ...state, pressed: [...state.pressed, ...pressed] } }));
        await removePressedActions(pressed);
        for (const action of pressed) emitNativeEvent('KalvioIntakeAction', JSON.stringify(action));
      })
      // They wait where they are for the next time.
      .catch(() => {});
    return lastTakeOver;
  }

  const openedAt = Date.now();
  void store
    .change((state) => {
      const closedUntil = Math.max(openedAt - OPENING_MS, state.handledThroughMillis);
      return takeDue(state, closedUntil, Number.POSITIVE_INFINITY);
    })
    .then(proceed);
  listenToWorker(() => {
    if (hasNativeListeners('KalvioIntakeAction')) void takeOverPressed();
  });
  readyPlayer();
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible' && lookTimer !== undefined) void look();
  });

  return {
    scheduleAlarms: (alarmsJson) => replacePlan(alarmsJson, null),
    scheduleAlarmsWithHorizon: replacePlan,
    saveRecurringAlarmTemplates: (templatesJson) => change(() => ({ templates: JSON.parse(templatesJson) })),
    async cancelAllAlarms() {
      await change(({ pressed, locale }) => ({ ...EMPTY_STATE, pressed, locale }));
      await closeSystemNotifications();
    },
    async clearPendingActions() {
      await removePressedActions(await readPressedActions());
      await change(() => ({ pressed: [] }));
    },
    async drainPendingActions() {
      await takeOverPressed();
      const { state } = await store.change((present) => ({ state: present }));
      return JSON.stringify(state.pressed);
    },
    ackPendingAction: (actionId) =>
      change(({ pressed }) => ({ pressed: pressed.filter((action) => action.actionId !== actionId) })),
    async drainFiredAlarms() {
      const now = Date.now();
      const answer = await store.change((state) => {
        // The app may ask sooner after a sleep than the clock was looked at.
        const due = takeDue(state, now);
        return { ...due, state: { ...due.state, missed: [] }, missed: due.state.missed };
      });
      proceed(answer);
      return JSON.stringify(answer.missed);
    },
    async sendTestIntakeNotification(alarmJson) {
      const alarm: PageAlarm = JSON.parse(alarmJson);
      if (!mayShowNotifications() && !(await permissions.request('notifications')).granted) return false;
      const { state } = await store.change((present) => ({ state: present }));
      return announce([alarm], state.locale);
    },
    async showTestIntakeBanner(alarmJson) {
      const alarm: PageAlarm = JSON.parse(alarmJson);
      if (!hasNativeListeners('KalvioIntakeDue')) return false;
      emitDue({ ...alarm, showFullScreenBanner: true });
      if (!alarm.isSilent) await playMelody(alarm.sound);
      return true;
    },
    async setAppLocale(locale) {
      if (isPageLocale(locale)) await change(() => ({ locale }));
    },
    previewSound: (soundKey) => playMelody(soundKey),
    stopSoundPreview: async () => stopMelody(),
    // A page sees neither the sounds of its device nor its settings.
    pickSystemSound: async () => null,
    listSystemSounds: async () => [],
    getCapabilities: async () => ({
      canScheduleExactAlarms: true,
      canUseFullScreenIntent: true,
      sdkInt: 0,
      supportsSystemSoundPicker: false,
      supportedBuiltInSounds: MELODY_KEYS,
      notificationsEnabled: mayShowNotifications(),
    }),
    openFullScreenIntentSettings: async () => false,
    openExactAlarmSettings: async () => false,
    openBatteryOptimizationSettings: async () => false,
    openUnknownSourcesSettings: async () => false,
    openOemAutoStartSettings: async () => false,
    openNotificationSettings: async () => false,
    // It shows only alarms, whose sound is no matter of channels here.
    dismissNotificationsByChannel: async () => {},
    configurePushChannels: async () => null,
    dismissNotificationsForSlot: (slotId) => closeSystemNotifications(slotId),
    listShownSlotIds,
  };
}

/** The system's notifications make the sound where the page may not play its melody. */
async function ring(alarms: readonly PageAlarm[], { locale }: AlarmState): Promise<void> {
  for (const alarm of alarms) emitDue(alarm);
  await announce(alarms, locale);
  if (alarms.length > 0) await closeThoseOfPastDays().catch(() => {});
}

async function announce(alarms: readonly PageAlarm[], locale: PageLocale): Promise<boolean> {
  if (alarms.some(({ vibrationEnabled }) => vibrationEnabled)) navigator.vibrate?.(VIBRATION);
  // Alarms of one minute share a melody.
  const loud = alarms.find(({ isSilent }) => !isSilent);
  const isPlaying = loud !== undefined && (await playMelody(loud.sound, MELODY_BEGINS_MS));
  const shown = await Promise.allSettled(
    alarms.map((alarm) => showSystemNotification(alarm, locale, alarm.isSilent || isPlaying)),
  );
  return shown.some((result) => result.status === 'fulfilled' && result.value);
}

function emitDue(alarm: PageAlarm): void {
  const { slotId, medicationId, medicationName, doseLabel, mealLabel, memberName, scheduledTime } = alarm;
  const { medicationForm, isRepeat, showFullScreenBanner } = alarm;
  emitNativeEvent(
    'KalvioIntakeDue',
    JSON.stringify({
      slotId,
      medicationId,
      medicationName,
      doseLabel,
      mealLabel,
      memberName,
      scheduledTime,
      medicationForm,
      isRepeat,
      showFullScreenBanner,
    }),
  );
}
