import { expect, it } from 'vitest';
import { tCore } from '@/core/texts';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { createInitialPermissionsSnapshot } from '@/notifications/permissionDefaults';
import { evaluatePermissionHealth } from '@/notifications/permissionHealth';
import type { PermissionKey } from '@/notifications/types';
import type { SyncStatus } from '@/store/storeState';
import { permissionsLook, remindersSubtitle, remindersSummary, syncLook } from './profileStates';

it.each<[boolean, SyncStatus, string]>([
  [false, 'error', 'Local'],
  [true, 'auth_expired', 'Sign in'],
  [true, 'offline', 'Offline'],
  [true, 'conflict', 'Synced'],
])('the synchronisation of somebody signed in (%s) under "%s" reads "%s"', (isSignedIn, status, expected) => {
  expect(tCore(syncLook(isSignedIn, status).label, { ns: 'profile', lng: 'en' })).toBe(expected);
});

it.each<[string, Partial<ReminderSettings>]>([
  ['22:00–08:00', { preReminderEnabled: true }],
  ['23:05–07:30', { quietStartHour: 23, quietStartMinute: 5, quietEndHour: 7, quietEndMinute: 30 }],
  ['5m early', { quietHoursEnabled: false, preReminderEnabled: true, preReminderMinutes: 5 }],
  ['Banner', { quietHoursEnabled: false }],
  ['Configure', { quietHoursEnabled: false, showFullScreenBanner: false }],
])('the reminders are summed up as "%s"', (expected, settings) => {
  expect(remindersSummary({ ...DEFAULT_REMINDER_SETTINGS, ...settings }, 'en')).toBe(expected);
});

it.each<[string, Partial<ReminderSettings>]>([
  ['Repeat after 10m', {}],
  ['Enabled', { repeatAfterMinutes: 0 }],
  ['Enabled', { repeatAfterMinutes: null }],
  ['Paused', { enabled: false }],
])('the switch of the reminders says "%s"', (expected, settings) => {
  expect(remindersSubtitle({ ...DEFAULT_REMINDER_SETTINGS, ...settings }, 'en')).toBe(expected);
});

const GRANTED = { status: 'granted', canAskAgain: true } as const;

it.each<[string | undefined, PermissionKey[] | null, PermissionKey[]]>([
  [undefined, null, []],
  ['OK', [], []],
  ['Tip', ['batteryOptimization'], []],
  ['2 needed', ['notifications', 'exactAlarms', 'batteryOptimization'], []],
  ['Revoked', ['notifications', 'exactAlarms'], ['exactAlarms']],
])('the permissions are marked "%s" when %j are missing', (expected, missing, revoked) => {
  const items = ['notifications', 'exactAlarms', 'fullScreenIntent', 'batteryOptimization'] as const;
  const health =
    missing &&
    evaluatePermissionHealth(
      {
        ...createInitialPermissionsSnapshot(),
        ...Object.fromEntries(
          items.map((key) => [key, missing.includes(key) ? { ...GRANTED, status: 'denied' } : GRANTED]),
        ),
      },
      {
        baseline: { grantedKeys: revoked, lastBuildNumber: 21 },
        currentBuildNumber: 21,
        remindersEnabled: true,
        showFullScreenBanner: true,
        platformOS: 'android',
      },
    );
  expect(permissionsLook(health, 'en').badgeLabel).toBe(expected);
});
