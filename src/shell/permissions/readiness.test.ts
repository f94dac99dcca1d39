/*
 * Checks the pure rules behind the permissions page without rendering anything: how a snapshot is
 * counted, when a request is still possible, which badge a permission gets and how long the mark
 * of an update lasts. The cases start from one nearly complete phone and change only what they are
 * about.
 */
import { expect, it } from 'vitest';
import { lookUpText } from '@/core/texts';
import type { Translate } from '@/core/useAppTranslation';
import { evaluatePermissionHealth } from '@/notifications/permissionHealth';
import { createInitialPermissionsSnapshot } from '@/notifications/permissions';
import type { PermissionItem, PermissionStatus, PermissionsSnapshot } from '@/notifications/types';
import { keepReset } from './keepReset';
import { canAskForAny, readinessOf } from './readiness';
import { type PermissionTraits, statusBadgeProps } from './statusBadge';

/**
 * Unless told otherwise, an item cannot be asked for again, so a plain 'denied' means refused for
 * good.
 */
const item = (status: PermissionStatus, canAskAgain = false): PermissionItem => ({ status, canAskAgain });
const [granted, denied, unsupported] = [item('granted', true), item('denied'), item('unsupported')];

/**
 * Camera, battery optimization and install packages are denied on purpose: the unchanged phone
 * still counts 3/3, which shows that these three do not enter the readiness.
 */
function aPhone(changes: Partial<PermissionsSnapshot> = {}): PermissionsSnapshot {
  return {
    ...createInitialPermissionsSnapshot(),
    notifications: granted,
    camera: denied,
    fullScreenIntent: granted,
    exactAlarms: granted,
    batteryOptimization: denied,
    installPackages: denied,
    ...changes,
  };
}

// A muted channel makes notifications count as missing although they are granted, hence 2/3.
// Unsupported permissions lower the total instead of counting as missing, and with nothing to
// count the result is 100% and ready rather than a division by zero.
it.each<[string, Partial<PermissionsSnapshot>, boolean, string]>([
  ['all that counts is granted', {}, true, '3/3 100% ready'],
  ['a channel is muted', { disabledChannels: ['kalvio_intake'] }, true, '2/3 67%'],
  ['one of three is granted', { notifications: denied, exactAlarms: denied }, true, '1/3 33%'],
  ['nobody wants the banner', { fullScreenIntent: denied }, false, '2/2 100% ready'],
  [
    'only notifications exist',
    { fullScreenIntent: unsupported, exactAlarms: unsupported },
    true,
    '1/1 100% ready',
  ],
  [
    'there is nothing to grant',
    { notifications: unsupported, fullScreenIntent: unsupported, exactAlarms: unsupported },
    true,
    '0/0 100% ready',
  ],
])('%s', (_case, changes, showFullScreenBanner, expected) => {
  const { readyCount, totalCount, percent, isReady } = readinessOf(aPhone(changes), showFullScreenBanner);
  expect(`${readyCount}/${totalCount} ${percent}%${isReady ? ' ready' : ''}`).toBe(expected);
});

it('can ask only for what is missing and not refused for good', () => {
  // The camera is missing here but refused for good, so it does not count as something to ask for.
  expect(canAskForAny(aPhone())).toBe(false);
  expect(canAskForAny(aPhone({ camera: item('undetermined', true) }))).toBe(true);
  expect(canAskForAny(aPhone({ notifications: item('denied', true) }))).toBe(true);
});

// The rows fix which trait wins. Granted and unsupported come before revoked, and revoked before
// special. Optional softens a special permission and one not yet asked for to neutral, but a
// refusal keeps its tone: error when it is final, warning when it can be asked again.
it.each<[PermissionItem, PermissionTraits, string]>([
  [granted, { revoked: true, special: true }, 'Enabled success'],
  [unsupported, { revoked: true }, 'Mobile app neutral'],
  [denied, { revoked: true, special: true }, 'Revoked / reset error'],
  [denied, { special: true }, 'Action needed warning'],
  [denied, { special: true, optional: true }, 'Optional neutral'],
  [denied, { optional: true }, 'In Settings error'],
  [item('denied', true), { optional: true }, 'Denied warning'],
  [item('undetermined', true), {}, 'Not enabled warning'],
  [item('undetermined', true), { optional: true }, 'Optional neutral'],
])('%o with %o is shown as %s', (permission, traits, expected) => {
  // Looks the texts up in English directly, as the hook that normally supplies t needs a
  // component.
  const t: Translate<'auth'> = (key, options) => lookUpText(key, { lng: 'en', ns: 'auth', ...options });
  const { label, tone } = statusBadgeProps(permission, t, traits);
  expect(`${label} ${tone}`).toBe(expected);
});

it('marks what an update has reset until it is granted again', () => {
  // Only a baseline older than build 21 makes a report speak of an update, so 20 gives the first
  // report and 21 the later ones.
  const report = (lastBuildNumber: number, changes: Partial<PermissionsSnapshot>) =>
    evaluatePermissionHealth(aPhone(changes), {
      baseline: { grantedKeys: ['exactAlarms'], lastBuildNumber },
      currentBuildNumber: 21,
      remindersEnabled: true,
      showFullScreenBanner: true,
      platformOS: 'android',
    });
  const first = keepReset(null, report(20, { exactAlarms: denied }));
  const second = keepReset(first, report(21, { exactAlarms: denied }));
  // A further issue joins the list here. The mark must stay, because exact alarms are still
  // missing.
  const third = keepReset(second, report(21, { exactAlarms: denied, notifications: denied }));
  expect([first, second, third].map(({ resetAfterUpdate }) => resetAfterUpdate)).toEqual([true, true, true]);
  // Exact alarms are granted again, so no remaining issue matches a marked one. The missing
  // notifications were not reset by the update and do not inherit the mark.
  expect(keepReset(third, report(21, { notifications: denied })).resetAfterUpdate).toBe(false);
});
