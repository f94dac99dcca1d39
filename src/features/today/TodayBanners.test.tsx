/*
 * Renders the banners with one thing wrong at a time and checks which buttons appear and which
 * handler a click reaches. Permission cases go through the real evaluatePermissionHealth, so they
 * also depend on how it ranks issues and builds the key of an alert. The show helper supplies a
 * state without any banner, which each test overrides in part.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { PackageUpdate } from '@/domain/records/release';
import { createInitialPermissionsSnapshot } from '@/notifications/permissionDefaults';
import { evaluatePermissionHealth } from '@/notifications/permissionHealth';
import type { PermissionKey } from '@/notifications/types';
import { INITIAL_APK_DOWNLOAD } from '@/updates/types';
import { TodayBanners, type TodayBannersProps } from './TodayBanners';

// Labels are compared as English text. The void drops what the call returns, since Vitest would
// take a returned function for a cleanup.
beforeEach(() => void syncI18nLocale('en'));

const GRANTED = { status: 'granted', canAskAgain: true } as const;
const DENIED = { status: 'denied', canAskAgain: true } as const;

/** A phone without these permissions, of which it had some before. */
function healthWithout(missing: PermissionKey[], revoked: PermissionKey[] = []) {
  // Each of the four gets a definite answer, so that only the `missing` list decides what is
  // wrong. The build number is 21 in the baseline and now, so no update lies in between.
  const items = ['notifications', 'exactAlarms', 'fullScreenIntent', 'batteryOptimization'] as const;
  return evaluatePermissionHealth(
    {
      ...createInitialPermissionsSnapshot(),
      ...Object.fromEntries(items.map((key) => [key, missing.includes(key) ? DENIED : GRANTED])),
    },
    {
      baseline: { grantedKeys: revoked, lastBuildNumber: 21 },
      currentBuildNumber: 21,
      remindersEnabled: true,
      showFullScreenBanner: true,
      platformOS: 'android',
    },
  );
}

/**
 * The kind 'apk-required' leads to the banner whose label follows the download; other kinds ignore
 * its status.
 */
const update: PackageUpdate = {
  key: 'apk:22',
  kind: 'apk-required',
  versionName: '2.4.0',
  versionCode: 22,
  sizeBytes: 1,
  downloadUrl: 'https://example.org/kalvio.apk',
  updatedAt: '',
  fileName: 'kalvio.apk',
  changelog: [],
};

/**
 * The overrides are spread last and so win over the defaults. The mocks are returned for a test to
 * check what was called.
 */
function show(overrides: Partial<TodayBannersProps>) {
  const handlers = {
    onResolvePermissionIssue: vi.fn(),
    onDismissPermissionAlert: vi.fn(),
    onStartUpdate: vi.fn(),
    onRelogin: vi.fn(),
    onRetrySync: vi.fn(),
  };
  render(
    <TodayBanners
      {...handlers}
      permissionHealth={null}
      dismissedPermissionAlertKey={null}
      availableUpdate={null}
      dismissedUpdateKey={null}
      apkDownload={INITIAL_APK_DOWNLOAD}
      syncStatus="synced"
      outboxCount={0}
      {...overrides}
    />,
  );
  return handlers;
}

/**
 * Gives the labels in document order, on which the tests rely to tell the remedy from the other
 * buttons.
 */
const buttons = () => screen.queryAllByRole('button').map((button) => button.getAttribute('aria-label'));

describe('a missing permission', () => {
  // "Later" is missing only for a critical permission that was taken away; a recommended one keeps
  // it even then. "All permissions" is missing when several are, because the main action already
  // leads there.
  it.each<[string, PermissionKey[], PermissionKey[], string[]]>([
    ['never given', ['exactAlarms'], [], ['All permissions', 'Later']],
    ['taken away', ['exactAlarms'], ['exactAlarms'], ['All permissions']],
    ['one of several', ['fullScreenIntent', 'exactAlarms'], [], ['Later']],
    [
      'recommended and taken away',
      ['batteryOptimization'],
      ['batteryOptimization'],
      ['All permissions', 'Later'],
    ],
  ])('that was %s offers its remedy and other ways', (_case, missing, revoked, expected) => {
    const { onResolvePermissionIssue } = show({ permissionHealth: healthWithout(missing, revoked) });
    // A copy, from which pop takes the last button: the banner's own action. What remains are the
    // other ways out.
    const [...offered] = buttons();
    const remedy = offered.pop();
    expect(offered).toEqual(expected);
    const isOneOfSeveral = missing.length > 1;
    expect(remedy === 'Review permissions').toBe(isOneOfSeveral);
    fireEvent.click(screen.getByRole('button', { name: remedy ?? '' }));
    // The first key of `missing` must be the one the banner is about, so the order within a row
    // matters. The second argument is true only for several.
    expect(onResolvePermissionIssue.mock.calls).toEqual([
      [expect.objectContaining({ key: missing[0] }), isOneOfSeveral],
    ]);
  });

  it('stays away after "Later" until something else is missing', () => {
    // The dismissal is remembered by the key of the alert. A second missing permission gives
    // another key, so the old dismissal no longer hides the banner.
    const dismissedPermissionAlertKey = healthWithout(['exactAlarms']).bannerAlertKey;
    show({ permissionHealth: healthWithout(['exactAlarms']), dismissedPermissionAlertKey });
    expect(buttons()).toEqual([]);
    show({
      permissionHealth: healthWithout(['exactAlarms', 'fullScreenIntent']),
      dismissedPermissionAlertKey,
    });
    expect(screen.getByText(/\(2 critical permissions need attention\)$/)).toBeTruthy();
  });
});

// The progress is a fraction: 0.426 becomes 42.6 percent and is rounded to 43.
it.each([
  ['idle', 0, 'Update'],
  ['downloading', 0.426, 'Downloading 43%'],
  ['ready', 1, 'Install now'],
] as const)('a package that is %s (%s) is offered with "%s"', (status, progress, label) => {
  const { onStartUpdate } = show({
    availableUpdate: update,
    apkDownload: { ...INITIAL_APK_DOWNLOAD, status, progress },
  });
  expect(screen.getByText('Kalvio 2.4.0 is available')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: label }));
  expect(onStartUpdate).toHaveBeenCalledOnce();
});

it('an expired session asks to sign in, whatever waits; without a network the waiting changes are counted', () => {
  // The five waiting changes do not bring up the offline banner, because only the sync status
  // decides on it.
  const { onRelogin } = show({ syncStatus: 'auth_expired', outboxCount: 5 });
  expect(screen.queryByText('Offline mode')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Sign in' }));
  expect(onRelogin).toHaveBeenCalledOnce();
  show({ syncStatus: 'offline', outboxCount: 5 });
  expect(screen.getByText(/queued: 5/)).toBeTruthy();
});
