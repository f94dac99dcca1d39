/*
 * Checks how a snapshot of permissions becomes a list of issues and at most one banner, and how
 * the stored baseline changes that judgement. A probe with everything granted is spoiled in a few
 * places, evaluated against a baseline, and the outcome is compared in a short written form. The
 * baseline separates three cases: never granted, taken away, and taken away by a change of build.
 * The later groups cover the baseline's own growth and reading, the texts of issues, and the
 * guidance for phone makers.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { createInitialPermissionsSnapshot } from './permissionDefaults';
import {
  evaluatePermissionHealth,
  formatDisabledChannelName,
  getLocalizedOemGuidance,
  getLocalizedPermissionIssue,
  mergePermissionBaseline,
  type PermissionHealthOptions,
  parsePermissionBaseline,
  resolveOemGuidance,
} from './permissionHealth';
import type { PermissionHealth, PermissionKey, PermissionStatus, PermissionsSnapshot } from './types';

/**
 * A snapshot has no item for the channels; it lists the muted ones in disabledChannels, so they
 * can't be given a status here.
 */
type ItemKey = Exclude<PermissionKey, 'notificationChannels'>;

/**
 * The order differs from that of the expected issues, where the camera comes near the end, so the
 * results can't owe their order to this list.
 */
const ITEM_KEYS: ItemKey[] = [
  'notifications',
  'camera',
  'fullScreenIntent',
  'exactAlarms',
  'batteryOptimization',
  'installPackages',
];

/** Everything is granted but what is named. */
function probe(
  statuses: Partial<Record<ItemKey, PermissionStatus>> = {},
  rest: Partial<PermissionsSnapshot> = {},
): PermissionsSnapshot {
  const items = ITEM_KEYS.map((key) => [key, { status: statuses[key] ?? 'granted', canAskAgain: true }]);
  // The later spreads win: the items replace the initial statuses, and rest can set what isn't an
  // item, such as disabledChannels.
  return { ...createInitialPermissionsSnapshot(), ...Object.fromEntries(items), ...rest };
}

/**
 * By default nothing is known of earlier grants and the current build is 21. The cases below
 * choose their previous build in relation to that number.
 */
function evaluate(snapshot: PermissionsSnapshot, options: Partial<PermissionHealthOptions> = {}) {
  return evaluatePermissionHealth(snapshot, {
    baseline: null,
    currentBuildNumber: 21,
    remindersEnabled: true,
    showFullScreenBanner: true,
    platformOS: 'android',
    ...options,
  });
}

/** "camera optional revoked": what each issue says of itself. */
function outline({ issues }: PermissionHealth): string[] {
  // Flags that are false drop out, so a permission that was never given reads as its key and
  // severity alone.
  return issues.map(({ key, severity, revoked, resetAfterUpdate }) =>
    [key, severity, revoked && 'revoked', resetAfterUpdate && 'reset'].filter(Boolean).join(' '),
  );
}

/**
 * Returns an object with a baseline field, so that it can be passed or spread directly as options.
 */
const before = (lastBuildNumber: number, ...grantedKeys: PermissionKey[]) => ({
  baseline: { grantedKeys, lastBuildNumber },
});

beforeEach(() => void syncI18nLocale('en'));

test('on a first run everything is missed, and nothing was taken away', () => {
  // Builds the statuses from the whole key list, so a newly listed permission is denied here too
  // and has to be added to the expectations.
  const denied = Object.fromEntries(ITEM_KEYS.map((key) => [key, 'denied']));
  const health = evaluate(probe(denied));
  expect(outline(health)).toEqual([
    'notifications critical',
    'fullScreenIntent critical',
    'exactAlarms critical',
    'batteryOptimization recommended',
    'camera optional',
    'installPackages optional',
  ]);
  // An alert key consists of the permission, the channel if there is one, the reason and the
  // number of critical issues. Here three critical permissions were never given, hence "miss:3"
  // with an empty channel part.
  expect(health).toMatchObject({
    revokedKeys: [],
    resetAfterUpdate: false,
    essentialReadyCount: 0,
    essentialTotalCount: 3,
    allEssentialReady: false,
    bannerAlertKey: 'notifications::miss:3',
    primaryBannerIssue: {
      titleEn: 'Notifications are disabled',
      actionLabelRu: 'Разрешить',
      canAskAgain: true,
    },
  });

  // Without reminders the permissions they need are not asked for. Nothing essential is left, and
  // zero of zero counts as ready. The two optional issues remain but raise no banner.
  const withoutReminders = evaluate(probe(denied), { remindersEnabled: false });
  expect(outline(withoutReminders)).toEqual(['camera optional', 'installPackages optional']);
  expect(withoutReminders).toMatchObject({
    essentialTotalCount: 0,
    allEssentialReady: true,
    primaryBannerIssue: null,
    bannerAlertKey: null,
  });
});

// The reason in a banner key is "miss" for never given, "rev" for taken away and "upd" for taken
// away by a change of build. That last one needs two known builds that differ, in either
// direction; 0 means unknown and rules it out. The count covers critical issues, which is why a
// revoked battery setting yields "rev:0". With two issues the banner goes to the one that was
// taken away, though the list keeps its usual order.
test.each<
  [
    what: string,
    PermissionsSnapshot,
    Partial<PermissionHealthOptions>,
    issues: string[],
    banner: string | null,
  ]
>([
  ['nothing is missing', probe(), {}, [], null],
  [
    'what the phone does not have',
    probe({ notifications: 'unsupported' }, { disabledChannels: ['x'] }),
    {},
    [],
    null,
  ],
  [
    'the first of two muted channels',
    probe({}, { disabledChannels: ['kalvio_family_x', 'y'] }),
    {},
    ['notificationChannels critical'],
    'notificationChannels:kalvio_family_x:miss:1',
  ],
  [
    'muted channels say nothing new while notifications are off',
    probe({ notifications: 'denied' }, { disabledChannels: ['x'] }),
    {},
    ['notifications critical'],
    'notifications::miss:1',
  ],
  [
    'a banner that is switched off needs no right',
    probe({ fullScreenIntent: 'denied' }),
    { showFullScreenBanner: false },
    [],
    null,
  ],
  [
    'what an update took is told before what was never given',
    probe({ notifications: 'denied', exactAlarms: 'denied' }),
    before(20, 'exactAlarms'),
    ['notifications critical', 'exactAlarms critical revoked reset'],
    'exactAlarms::upd:2',
  ],
  [
    'going back to an older build is an update too',
    probe({ exactAlarms: 'denied' }),
    before(22, 'exactAlarms'),
    ['exactAlarms critical revoked reset'],
    'exactAlarms::upd:1',
  ],
  [
    'without a known build nothing is put down to an update',
    probe({ exactAlarms: 'denied', fullScreenIntent: 'denied' }),
    before(0, 'exactAlarms'),
    ['fullScreenIntent critical', 'exactAlarms critical revoked'],
    'exactAlarms::rev:2',
  ],
  [
    'nor without a current one',
    probe({ exactAlarms: 'denied' }),
    { ...before(20, 'exactAlarms'), currentBuildNumber: 0 },
    ['exactAlarms critical revoked'],
    'exactAlarms::rev:1',
  ],
  [
    'the full-screen right counts as taken by an update though never seen granted',
    probe({ fullScreenIntent: 'denied' }),
    before(20),
    ['fullScreenIntent critical revoked reset'],
    'fullScreenIntent::upd:1',
  ],
  [
    'what is only recommended gets no banner',
    probe({ batteryOptimization: 'denied' }),
    {},
    ['batteryOptimization recommended'],
    null,
  ],
  [
    'until it is taken away',
    probe({ batteryOptimization: 'denied' }),
    before(21, 'batteryOptimization'),
    ['batteryOptimization recommended revoked'],
    'batteryOptimization::rev:0',
  ],
  [
    'the camera never does',
    probe({ camera: 'denied' }),
    before(20, 'camera'),
    ['camera optional revoked'],
    null,
  ],
])('%s', (_, snapshot, options, issues, banner) => {
  const health = evaluate(snapshot, options);
  expect(outline(health)).toEqual(issues);
  expect(health.bannerAlertKey).toBe(banner);
});

// The full-screen right is left out because the baseline never saw it granted, even though its
// issue would be marked as revoked after an update. The camera was granted once but doesn't serve
// reminders. The result follows the order of the issues, not that of the baseline.
test('revoked keys are those of reminders that were really granted once', () => {
  const lost = probe({
    fullScreenIntent: 'denied',
    batteryOptimization: 'denied',
    camera: 'denied',
    exactAlarms: 'denied',
  });
  expect(evaluate(lost, before(20, 'camera', 'batteryOptimization', 'exactAlarms')).revokedKeys).toEqual([
    'exactAlarms',
    'batteryOptimization',
  ]);
});

describe('the baseline', () => {
  test('tells of an update once; afterwards the permission is simply gone', () => {
    const lost = probe({ exactAlarms: 'denied' });
    const { baseline } = before(20, 'exactAlarms');
    expect(evaluate(lost, { baseline }).bannerAlertKey).toBe('exactAlarms::upd:1');
    // Merging stores build 21 but keeps exactAlarms among the granted keys. The next evaluation
    // sees equal builds and a permission once held, so the reason turns from "upd" into "rev".
    const merged = mergePermissionBaseline(baseline, lost, 21);
    expect(evaluate(lost, { baseline: merged }).bannerAlertKey).toBe('exactAlarms::rev:1');
  });

  test('only grows, in the order in which things were granted', () => {
    // Denied notifications also keep notificationChannels out, since channels count as granted
    // only together with notifications. An unsupported camera isn't a grant either.
    const first = mergePermissionBaseline(
      null,
      probe({ notifications: 'denied', camera: 'unsupported' }),
      21,
    );
    // Compared as text, so the order of the keys is checked along with their presence.
    expect(JSON.stringify(first)).toBe(
      '{"grantedKeys":["fullScreenIntent","exactAlarms","batteryOptimization","installPackages"],"lastBuildNumber":21}',
    );
    // exactAlarms is denied by now but stays from the first merge. The muted channel holds
    // notificationChannels back, the two new grants are appended at the end, and the build number
    // 0 doesn't overwrite 21.
    const muted = mergePermissionBaseline(
      first,
      probe({ exactAlarms: 'denied' }, { disabledChannels: ['x'] }),
      0,
    );
    expect(muted).toEqual({
      grantedKeys: [...first.grantedKeys, 'notifications', 'camera'],
      lastBuildNumber: 21,
    });
  });

  // Unknown, repeated and non-text keys are dropped one by one, and a build number given as text
  // reads as 0. An empty list is still a baseline, whereas a missing or wrongly typed one gives
  // null, as if nothing had been stored.
  test.each([
    [
      '{"grantedKeys":["camera","sms","camera",5,null],"lastBuildNumber":"20"}',
      { grantedKeys: ['camera'], lastBuildNumber: 0 },
    ],
    ['{"grantedKeys":[],"lastBuildNumber":20}', { grantedKeys: [], lastBuildNumber: 20 }],
    ['{"grantedKeys":"camera"}', null],
    ['[]', null],
    ['null', null],
    ['{', null],
    [' ', null],
    [null, null],
  ])('%s reads as %o', (stored, expected) => expect(parsePermissionBaseline(stored)).toEqual(expected));
});

describe('texts', () => {
  const facts = { revoked: false, resetAfterUpdate: false };

  // When the system can't ask again, the button leads to the settings. A label that the issue
  // brings along is kept here. After an update the title speaks of enabling again, although the
  // issue is marked as revoked too.
  test.each([
    [{ ...facts, key: 'notifications', canAskAgain: false }, 'Notifications are disabled', 'Open Settings'],
    [{ ...facts, key: 'notifications', actionLabelEn: 'Allow' }, 'Notifications are disabled', 'Allow'],
    [{ ...facts, key: 'camera', actionLabelEn: 'Settings' }, 'Camera is not enabled', 'Settings'],
    [{ ...facts, key: 'camera', actionLabelEn: 'Allow camera' }, 'Camera is not enabled', 'Allow camera'],
    [{ ...facts, key: 'exactAlarms', revoked: true }, 'Exact alarms permission was revoked', 'Allow alarms'],
    [
      { revoked: true, resetAfterUpdate: true, key: 'fullScreenIntent' },
      'Re-enable full-screen banner after update',
      'Enable banner',
    ],
    [
      { ...facts, key: 'notificationChannels', channelId: 'kalvio_updates_bell' },
      'Notification channel "App updates" is muted',
      'Enable channel',
    ],
  ] as const)('%o', (issue, title, actionLabel) => {
    expect(getLocalizedPermissionIssue(issue)).toMatchObject({ title, actionLabel });
  });

  test('follow the language asked for, and are none for a permission of a newer version', () => {
    const issue = { ...facts, key: 'notificationChannels' } as const;
    // The language code is accepted in capitals. This issue has no channelId, and its title still
    // names a channel.
    expect(getLocalizedPermissionIssue(issue, 'BE')?.title).toContain('«Напаміны пра прыём лекаў»');
    // The cast lets through a key that the type forbids, because the function has to answer null
    // for it instead of failing.
    expect(getLocalizedPermissionIssue({ ...facts, key: 'location' as never })).toBeNull();
    expect(formatDisabledChannelName('kalvio_family_reminders')).toEqual({
      ru: '«Семейные напоминания»',
      en: '"Family reminders"',
    });
  });
});

describe('the makers of phones', () => {
  // Case and surrounding blanks don't matter, as a maker's name is searched for within the
  // lower-cased text. Brands of one group lead to one id.
  test.each([
    ['Redmi', 'xiaomi'],
    [' HONOR ', 'huawei'],
    ['OnePlus', 'oppo'],
    ['samsung', 'samsung'],
    ['Google', undefined],
    ['', undefined],
  ])('%o is %s', (name, oemId) => expect(resolveOemGuidance(name)?.oemId).toBe(oemId));

  test('guidance without an id is known by its brand, or keeps its own texts', () => {
    const own = { stepsRu: 'по-русски', stepsEn: 'in English', supportsQuickIntent: true };
    const vivo = getLocalizedOemGuidance({ ...own, brandLabel: 'vivo (FuntouchOS)' }, 'en');
    // The brand label gives the maker away, so the steps come from the app's texts and not from
    // the "in English" passed in.
    expect(vivo).toMatchObject({ oemId: 'vivo', steps: expect.stringContaining('Kalvio') });
    const other = { ...own, brandLabel: 'Other' };
    // The full comparison also shows that no oemId is made up for an unknown brand.
    expect(getLocalizedOemGuidance(other, 'RU')).toEqual({
      brandLabel: 'Other',
      steps: 'по-русски',
      supportsQuickIntent: true,
    });
    // Guidance of an unknown brand holds two texts only, so a language other than Russian gets the
    // English one.
    expect(getLocalizedOemGuidance(other, 'KK').steps).toBe('in English');
    // Without a language the active one counts, which is English from the setup before each test.
    expect(getLocalizedOemGuidance(other).steps).toBe('in English');
  });
});
