import { tCore } from '@/core/texts';
import type { KalvioAlarmModule, NativeAlarmCapabilities } from '@/platform/nativeModules/types';
import { BUILT_IN_SOUND_KEYS, isBuiltInReminderSound, LEGACY_APK230_SOUND_KEYS } from '../sounds';
import type { AlarmCapabilities, NotificationAdapter } from '../types';
import { enrichAlarmForNative } from './alarmHandover';
import { attempt } from './attempt';
import type { Device } from './device';
import { firedAlarmsToLogEntries } from './firedAlarms';
import { postTestReminder } from './plainReminders';

/** The members that the alarm module answers for. Without it, or when it fails, each gives its empty answer. */
export function createAlarmModuleCalls(device: Device, alarmModule: KalvioAlarmModule | null) {
  return {
    ackPendingIntakeAction: (actionId) =>
      attempt(async () => {
        if (actionId) await alarmModule?.ackPendingAction?.(actionId);
      }, undefined),
    clearPendingIntakeActions: () => attempt(() => alarmModule?.clearPendingActions?.(), undefined),
    drainPendingIntakeActions: () =>
      attempt(async () => {
        const actions = await readJson(alarmModule?.drainPendingActions?.());
        return Array.isArray(actions) ? actions : [];
      }, []),
    drainFiredNativeAlarms: () =>
      attempt(async () => firedAlarmsToLogEntries(await readJson(alarmModule?.drainFiredAlarms?.())), []),

    async sendTestIntakeNotification(alarm) {
      try {
        if (alarmModule?.sendTestIntakeNotification) {
          return await alarmModule.sendTestIntakeNotification(JSON.stringify(enrichAlarmForNative(alarm)));
        }
      } catch {
        // Then the app shows it.
      }
      return attempt(() => postTestReminder(device, alarm), false);
    },
    showTestIntakeBanner: (alarm) =>
      attempt(() => alarmModule?.showTestIntakeBanner?.(JSON.stringify(enrichAlarmForNative(alarm))), false),

    previewSound: (soundKey, systemSoundUri) =>
      attempt(() => alarmModule?.previewSound?.(soundKey, systemSoundUri ?? null), false),
    stopSoundPreview() {
      void attempt(() => alarmModule?.stopSoundPreview?.(), undefined);
    },
    pickSystemSound: (currentUri) =>
      attempt(async () => {
        const picked = await alarmModule?.pickSystemSound?.(currentUri ?? null);
        if (!picked?.uri) return null;
        const title = picked.title || tCore('notificationsNative.systemSoundFallback', { ns: 'platform' });
        return { uri: String(picked.uri), title: String(title) };
      }, null),
    listSystemSounds: () =>
      attempt(async () => {
        const sounds = await alarmModule?.listSystemSounds?.();
        return sounds?.filter(({ uri, title }) => typeof uri === 'string' && typeof title === 'string');
      }, []),

    getNativeAlarmCapabilities: () =>
      attempt(async () => {
        const reported = await alarmModule?.getCapabilities?.();
        return reported && readCapabilities(reported);
      }, WITHOUT_MODULE),

    openFullScreenIntentSettings: () => attempt(() => alarmModule?.openFullScreenIntentSettings?.(), false),
    openExactAlarmSettings: () => attempt(() => alarmModule?.openExactAlarmSettings?.(), false),
    openNotificationSettings: (channelId) =>
      attempt(() => alarmModule?.openNotificationSettings?.(channelId ?? null), false),
    openBatteryOptimizationSettings: () =>
      attempt(() => alarmModule?.openBatteryOptimizationSettings?.(), false),
    openUnknownSourcesSettings: () => attempt(() => alarmModule?.openUnknownSourcesSettings?.(), false),
    openOemAutoStartSettings: () => attempt(() => alarmModule?.openOemAutoStartSettings?.(), false),
  } satisfies Partial<NotificationAdapter>;
}

async function readJson(answer: Promise<string> | undefined): Promise<unknown> {
  return JSON.parse((await answer) || 'null');
}

const WITHOUT_MODULE: AlarmCapabilities = {
  canScheduleExactAlarms: false,
  canUseFullScreenIntent: false,
  sdkInt: 0,
  supportsSystemSoundPicker: false,
  supportedBuiltInSounds: [...BUILT_IN_SOUND_KEYS],
};

function readCapabilities(reported: NativeAlarmCapabilities): AlarmCapabilities {
  const { supportedBuiltInSounds: sounds, manufacturer, disabledChannels } = reported;
  return {
    canScheduleExactAlarms: Boolean(reported.canScheduleExactAlarms),
    canUseFullScreenIntent: Boolean(reported.canUseFullScreenIntent),
    sdkInt: Number(reported.sdkInt) || 0,
    // Phones don't say: each has one.
    supportsSystemSoundPicker: reported.supportsSystemSoundPicker ?? true,
    // The first module did not say either, and ships only some of the melodies.
    supportedBuiltInSounds: Array.isArray(sounds)
      ? sounds.map(String).filter(isBuiltInReminderSound)
      : [...LEGACY_APK230_SOUND_KEYS],
    ...reportedFlags(reported),
    dndActive: Boolean(reported.dndActive),
    manufacturer: typeof manufacturer === 'string' ? manufacturer : '',
    disabledChannels: Array.isArray(disabledChannels) ? disabledChannels.map(String).filter(Boolean) : [],
  };
}

/** What the module does not report is unknown, which is another thing than "no". */
function reportedFlags(reported: NativeAlarmCapabilities): Partial<AlarmCapabilities> {
  const names = [
    'notificationsEnabled',
    'isIgnoringBatteryOptimizations',
    'canRequestPackageInstalls',
  ] as const;
  return Object.fromEntries(
    names.filter((name) => typeof reported[name] === 'boolean').map((name) => [name, reported[name]]),
  );
}
