// What a phone without the native modules cannot do, no screen promises or offers.
import { expect, jest, test } from '@jest/globals';
import { screen } from '@testing-library/react-native';
import { kalvioApi } from '@/data/server/kalvioApi';
import { aCourse, aMedicine, aSnapshot } from '../fixtures/smallFamily';
import { phone } from './device/phone';
import { pathname, takeComplaints, texts } from './onScreen';
import { closeScreens, happen, openPhone, press, store, visit } from './openPhone';

const NOTICE = 'Reminders come as ordinary notifications';
const OF_THE_ALARM_MODULE =
  /fully protected|100%|exact|full-screen|quick actions|after unlocking|library|AES-256-GCM/i;

const shown = () => texts().join('\n');
const buttons = (name: RegExp) => screen.queryAllByRole('button', { name });

test('the permissions page says what reminders are here', async () => {
  const family = aSnapshot({ cabinetMedicines: [aMedicine()], medications: [aCourse()] });
  await openPhone({ at: '2026-03-10T06:00:00', family });
  await visit('/permissions-setup');
  expect(texts()).toContain(NOTICE);
  expect(shown()).not.toMatch(OF_THE_ALARM_MODULE);
});

test('the reminder settings have that one notice, and no control that does nothing', async () => {
  await visit('/profile/reminders');
  await press('Expand sound list');
  await press(/Notification preview/);
  expect(texts().filter((text) => text === NOTICE)).toHaveLength(1);
  expect(shown()).not.toMatch(OF_THE_ALARM_MODULE);
  expect(buttons(/^(Allow|Open setting)$/)).toEqual([]);

  await press(/Morning Forest/, 'radio');
  expect(buttons(/^(Play|Preview|Stop) /)).toEqual([]);
  await press('Notification');
  expect([...phone.scheduled.values()].at(-1)?.content.sound).toBe('kalvio_birds.wav');

  await press(/Phone default/, 'radio');
  expect(store().snapshot.reminderSettings.sound).toBe('SYSTEM');
  await happen(() => store().updateReminderSettings({ privacyLockscreenMasked: false }));
  expect(shown()).not.toMatch(OF_THE_ALARM_MODULE);
});

test('data protection names the encrypted database, and no encrypted alarms', async () => {
  await visit('/profile/security');
  await press(/Data protection/);
  expect(shown()).toMatch(/SQLCipher.*Android Keystore/);
  expect(shown()).not.toMatch(OF_THE_ALARM_MODULE);
});

test("the phone's calendar is there without the modules", async () => {
  await visit('/calendar/integrations');
  await press('Sync');
  expect(store().toastMessage).toMatch(/^Synced [1-9]\d* events to system calendar$/);
});

test('without a network the check for updates fails', async () => {
  await visit('/profile/updates');
  expect(texts()).toContain('Could not check for updates');
  expect(shown()).not.toMatch(/up to date/i);
});

test('a package that could not be verified is announced, not offered for download, and outlives a failed check', async () => {
  const release = { versionCode: 9000, versionName: '90.0', requiresReinstall: true };
  jest.spyOn(kalvioApi, 'getLatestRelease').mockResolvedValueOnce({ ok: true, status: 200, data: release });
  await press('Try again');
  expect(shown()).toMatch(/cannot install updates by itself.*\n.*erases the data/);
  expect(buttons(/Download/)).toEqual([]);

  await closeScreens();
  await press('Details');
  expect(pathname()).toBe('/profile/updates');
  expect(texts()).toContain('Version 90.0 available');
  expect(store().availableUpdate?.key).toBe('apk:9000');
  expect(store().apkDownload.status).toBe('idle');
  expect(takeComplaints()).toEqual([]);
});
