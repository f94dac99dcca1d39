/*
 * Checks the inbox feed from the outside: feed() fills a complete input around the few records a
 * test cares about, and the results are compared by id, text, order and read state. The clock
 * stands at noon of FIRST_DAY, so ages and due times can be worked out by hand. The later tests
 * take the grouping and the relative times on their own, and the last one runs damaged records
 * through the whole feed to see that the rest survives.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { addDays, localDateTimeToEpochMs } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { FamilyReminder } from '@/data/server/types';
import type { AvailableUpdate } from '@/domain/records/release';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { damagedCopies } from '../../tests/fixtures/damagedCopies';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import {
  buildNotificationInboxFeed,
  countUnreadInboxNotifications,
  formatRelativeNotificationTime,
  groupNotificationInboxSections,
  type InboxFeedInput,
} from './inboxFeed';
import { aCareEvent } from './testing/planFor';
import type { InboxItem, NotificationLogEntry, PermissionHealth } from './types';

/**
 * Built from local time, like the moments of due items, so differences between them do not depend
 * on the time zone of the machine.
 */
const NOW = localDateTimeToEpochMs(FIRST_DAY, '12:00');
const HOUR_MS = 3_600_000;

/**
 * The input is spread last, so a test can replace any default, the viewer and the clock included.
 * NOW, todayIsoStr and nowTimeHHmmStr describe the same moment and have to be changed together.
 */
function feed(snapshot: Partial<AppSnapshot>, input: Partial<InboxFeedInput> = {}): InboxItem[] {
  return buildNotificationInboxFeed({
    logEntries: [],
    readIds: [],
    familyReminders: [],
    snapshot: aSnapshot(snapshot),
    currentUser: aMember(),
    syncStatus: 'synced',
    todayIsoStr: FIRST_DAY,
    nowTimeHHmmStr: '12:00',
    nowMs: NOW,
    ...input,
  });
}

const idsOf = (items: readonly { id: string }[]) => items.map((item) => item.id);
/**
 * Joins severity and texts into one line, so a failed comparison shows what the user would read.
 */
const said = (items: readonly InboxItem[]) =>
  items.map(({ severity, title, body }) => `${severity}: ${title} | ${body}`);

/**
 * An hour old by default, which sorts it below items dated now; its id 'r' becomes 'fam:r' in the
 * feed.
 */
function aReminder(overrides: Partial<FamilyReminder> = {}): FamilyReminder {
  return {
    id: 'r',
    fromDisplayName: 'Ivan',
    targetMemberName: 'Anna',
    medicationName: 'Paracetamol',
    createdAtEpochMs: NOW - HOUR_MS,
    ...overrides,
  };
}

/**
 * Carries no slot, care event or reminder id, so by default it suppresses nothing else in the
 * feed.
 */
function anEntry(overrides: Partial<NotificationLogEntry> = {}): NotificationLogEntry {
  return {
    id: 'log',
    category: 'INTAKE',
    severity: 'info',
    title: 'Dose time',
    body: '',
    createdAtMs: NOW,
    ...overrides,
  };
}

/**
 * Has no releaseTitle or notes, so its texts fall back to the defaults unless a test adds them.
 */
const anUpdate: AvailableUpdate = { key: 'k', kind: 'ota-ready', updateId: null, changelog: [] };

// The app speaks Russian while the feed is expected in English, so a feed text that followed the
// app instead of the family would fail. void keeps the hook from returning a value, which Vitest
// would await or call as a cleanup.
beforeEach(() => void syncI18nLocale('ru'));

test('everything at once stands in a fixed order, in the language of the family', () => {
  // The texts are empty on purpose of the comparison below: the title expected there has to come
  // from the localized texts. revoked makes the severity "error" rather than "warning".
  const issue = {
    key: 'exactAlarms',
    severity: 'critical',
    revoked: true,
    resetAfterUpdate: false,
    ...{ titleRu: '', titleEn: '', messageRu: '', messageEn: '', actionLabelRu: '', actionLabelEn: '' },
  } as const;
  // The two slots lie on either side of the severity rule: 11:30 is before now and warns, 12:00
  // equals now and only informs.
  const items = feed(
    {
      medications: [aCourse()],
      intakeSlots: [aSlot({ scheduledTimeIso: '11:30' }), aSlot({ scheduledTimeIso: '12:00' })],
      careEvents: [aCareEvent({ timeIso: '' })],
      cabinetMedicines: [aMedicine({ expiryDateIso: '2025-03-02', remainingUnits: 3.7 })],
    },
    {
      logEntries: [anEntry()],
      readIds: ['log'],
      familyReminders: [aReminder()],
      availableUpdate: { ...anUpdate, releaseTitle: 'Spring' },
      permissionHealth: {
        primaryBannerIssue: issue,
        bannerAlertKey: 'exactAlarms::rev:1',
      } as PermissionHealth,
      syncStatus: 'auth_expired',
    },
  );
  // The order follows age: the update and the 12:00 intake are both dated now, and the stable sort
  // keeps the system item first. Then come 1 and 2 seconds, the cabinet, 6 seconds for the untimed
  // care event, half an hour and an hour. The log entry is dated now as well but is read, so it
  // goes last.
  expect(
    items.map(({ id, source, actionRoute, actionLabel }) => [id, source, actionRoute?.pathname, actionLabel]),
  ).toEqual([
    ['sys:update:k', 'derived_system', '/profile/updates', 'Update'],
    [
      `intake:due:${aSlot({ scheduledTimeIso: '12:00' }).id}:12:00`,
      'derived_intake',
      '/intake/[id]',
      undefined,
    ],
    ['sys:perm:exactAlarms::rev:1', 'derived_system', '/permissions-setup', 'Allow alarms'],
    ['sys:auth_expired', 'derived_system', '/(auth)/welcome', 'Sign in'],
    ['cab:exp:cab_paracetamol:2025-03-02', 'derived_cabinet', '/cabinet/[id]', undefined],
    ['cab:low:cab_paracetamol:3', 'derived_cabinet', '/cabinet/[id]', undefined],
    ['care:due:care_x7p4w2n8:2025-03-03', 'derived_intake', '/care-event/[id]', undefined],
    [
      `intake:due:${aSlot({ scheduledTimeIso: '11:30' }).id}:11:30`,
      'derived_intake',
      '/intake/[id]',
      undefined,
    ],
    ['fam:r', 'family_server', '/(tabs)/today', 'Got it'],
    ['log', 'received_log', undefined, undefined],
  ]);
  // The stock of 3.7 keeps its fraction in the text, while the id above holds 3.
  expect(said(items)).toEqual([
    'info: Kalvio update: Spring | Improvements are ready — apply in one tap.',
    'info: Dose time: Paracetamol | Anna · 1 tab. · scheduled for 12:00',
    expect.stringMatching(/^error: Exact alarms permission was revoked \| Without/),
    expect.stringMatching(/^warning: Cloud sync session expired/),
    'error: Expired: Paracetamol | Expired (Mar 2). Check your medicine cabinet.',
    'warning: Running low: Paracetamol | 3.7 tab. left (~3 days).',
    'info: Care event: Check-up | Anna · Vet visit',
    'warning: Dose time: Paracetamol | Anna · 1 tab. · scheduled for 11:30',
    'info: Reminder from Ivan | Anna: time to take Paracetamol',
    'info: Dose time | ',
  ]);
  // Ten items less the log entry, the single one with a read mark.
  expect(countUnreadInboxNotifications(items)).toBe(9);
});

describe('family reminders', () => {
  test('are read once acknowledged, or marked; only the first leaves nothing to do', () => {
    // The three ways to stand: acknowledged at a positive time, not acknowledged, and a time of 0,
    // which counts as not acknowledged.
    const familyReminders = [
      aReminder({ id: 'a', ackedAtEpochMs: 5 }),
      aReminder({ id: 'b' }),
      aReminder({ id: 'c', ackedAtEpochMs: 0 }),
    ];
    const items = feed({}, { familyReminders, readIds: ['fam:b'] });
    // 'c' leads as the only unread one. 'a' and 'b' are equally old and keep their input order;
    // 'b' is read by its mark but can still be acknowledged, so it keeps its label.
    expect(items.map(({ id, read, actionLabel }) => [id, read, actionLabel])).toEqual([
      ['fam:c', false, 'Got it'],
      ['fam:a', true, undefined],
      ['fam:b', true, 'Got it'],
    ]);
  });

  test('lead to their intake where it is known here, and stand for their notification', () => {
    // A taken slot is no longer due, so it shows up only through the reminder that links to it.
    const slot = aSlot({ status: 'TAKEN' });
    const familyReminders = [
      aReminder({ slotId: slot.id, message: 'please' }),
      aReminder({ id: 'b', slotId: 'gone', createdAtEpochMs: 0 }),
    ];
    // 'x' belongs to the reminder 'r', which is in the feed, and is dropped; the reminder of 'y'
    // is not there, so 'y' stays.
    const logEntries = [
      anEntry({ id: 'x', familyReminderId: 'r' }),
      anEntry({ id: 'y', familyReminderId: 'other', title: 'z' }),
    ];
    const items = feed({ intakeSlots: [slot] }, { familyReminders, logEntries });
    // 'b' has a creation time of 0 and is dated now instead. That ties it with 'y', and family
    // items are placed ahead of logged ones before the sort; 'r' is an hour old.
    expect(idsOf(items)).toEqual(['fam:b', 'y', 'fam:r']);
    expect(items[0]).toMatchObject({ actionRoute: { pathname: '/(tabs)/today' }, createdAtMs: NOW });
    // The unknown slot id must not be passed on, since nothing here could be opened with it.
    expect(items[0].slotId).toBeUndefined();
    expect(items[2]).toMatchObject({
      body: 'Anna: Paracetamol — please',
      slotId: slot.id,
      actionRoute: { pathname: '/intake/[id]', params: { id: slot.id } },
    });
  });
});

test('an update on offer hides its notification for six hours', () => {
  const entry = (id: string, ageMs: number) =>
    anEntry({ id, route: '/profile/updates', createdAtMs: NOW - ageMs });
  // One minute short of six hours is still held back; exactly six hours is shown, as the
  // comparison includes the limit.
  const logEntries = [entry('new', 6 * HOUR_MS - 60_000), entry('old', 6 * HOUR_MS)];
  expect(idsOf(feed({}, { logEntries, availableUpdate: anUpdate }))).toEqual(['sys:update:k', 'old']);
  // Without an offer there is nothing to repeat, so the route alone hides neither entry.
  expect(idsOf(feed({}, { logEntries }))).toEqual(['new', 'old']);
});

describe('the cabinet', () => {
  // Each row gives a name, the fields that differ from the standard medicine, and the whole
  // expected lines. Against FIRST_DAY, 2025-03-03, a pack opened on 2025-01-01 with 28 days ran
  // out in January, and an expiry of 2025-03-20 is 17 days off. An empty list means that nothing
  // is shown.
  test.each<[what: string, Parameters<typeof aMedicine>[0], expected: string[]]>([
    [
      'a pack opened for too long',
      { openedDateIso: '2025-01-01', shelfLifeAfterOpeningDays: 28 },
      [
        'cab:exp:m:2025-01-01 error: Expired: Paracetamol | After-opening shelf life expired — check the pack in your cabinet.',
      ],
    ],
    [
      'one that expires soon',
      { expiryDateIso: '2025-03-20' },
      [
        'cab:soon:m:2025-03-20 warning: Expiring soon: Paracetamol | Valid until Mar 20. Check your cabinet stock.',
      ],
    ],
    [
      'an empty one',
      { remainingUnits: 0 },
      ['cab:low:m:0 error: Out of stock: Paracetamol | 0 remaining — time to restock your cabinet.'],
    ],
    [
      'one that nobody takes regularly; stock is not counted in the milligrams of a dose',
      { remainingUnits: 2, defaultDoseUnit: 'MG' },
      ['cab:low:m:2 warning: Running low: Paracetamol | 2 tab. left (threshold 6 tab.).'],
    ],
    ['an archived one', { remainingUnits: 0, isArchived: true }, []],
    [
      'a private one of somebody else',
      { remainingUnits: 0, visibility: 'PRIVATE', privateOwnerMemberId: 'member_ivan' },
      [],
    ],
  ])('%s', (_, medicine, expected) => {
    const items = feed({ cabinetMedicines: [aMedicine({ id: 'm', ...medicine })] });
    // Id and text are compared together, so a right message under a wrong id fails too; read marks
    // depend on the id.
    expect(items.map((item, index) => `${item.id} ${said(items)[index]}`)).toEqual(expected);
  });

  test('without a viewer everything in it is shown, and nothing is due', () => {
    // The same private medicine as in the last row above, where a viewer who does not own it sees
    // nothing.
    const cabinetMedicines = [
      aMedicine({ id: 'm', remainingUnits: 0, visibility: 'PRIVATE', privateOwnerMemberId: 'member_ivan' }),
    ];
    // The care event would show for a viewer at noon despite its 23:00, so its absence comes from
    // the missing viewer and not from the hour.
    const due = {
      medications: [aCourse()],
      intakeSlots: [aSlot()],
      careEvents: [aCareEvent({ timeIso: '23:00' })],
    };
    expect(idsOf(feed({ cabinetMedicines, ...due }, { currentUser: null }))).toEqual(['cab:low:m:0']);
  });
});

describe('what is due', () => {
  // Overrides just the id and role, so both members have the same name and the texts below cannot
  // tell them apart.
  const grown = aMember({ id: 'member_ivan', role: 'MEMBER_WITH_DEVICE' });
  const members = [aMember(), grown];

  test('intakes of today until now, wherever they were moved to, each told once', () => {
    const tomorrow = addDays(FIRST_DAY, 1);
    // The first 'moved' belongs to the day before but was moved to 11:00 today. The second shares
    // its id and is due at 10:00, so only the told ids keep it out. 'away' has an early hour,
    // 08:00, and is stopped by its date; 'later' misses now by one minute. The rest fail on the
    // log, status, time, member or course.
    const intakeSlots = [
      aSlot({
        id: 'moved',
        dateIso: '2025-03-02',
        oneTimeOverrideDateIso: FIRST_DAY,
        oneTimeOverrideTimeIso: '11:00',
        status: 'SNOOZED',
      }),
      aSlot({ id: 'away', oneTimeOverrideDateIso: tomorrow, oneTimeOverrideTimeIso: '08:00' }),
      aSlot({ id: 'later', scheduledTimeIso: '12:01' }),
      aSlot({ id: 'logged' }),
      aSlot({ id: 'taken', status: 'TAKEN' }),
      aSlot({ id: 'untimed', scheduledTimeIso: null }),
      aSlot({ id: 'moved', scheduledTimeIso: '10:00' }),
      aSlot({ id: 'others', memberId: grown.id }),
      aSlot({ id: 'paused', medicationId: 'course_paused' }),
    ];
    const medications = [aCourse(), aCourse({ id: 'course_paused', status: 'PAUSED' })];
    const items = feed(
      { members, medications, intakeSlots },
      { logEntries: [anEntry({ slotId: 'logged' })] },
    );
    expect(idsOf(items)).toEqual(['log', 'intake:due:moved:11:00']);
    // The item is dated by the moved time, 11:00, an hour before noon, and not by the original
    // schedule.
    expect(items[1].createdAtMs).toBe(NOW - HOUR_MS);
  });

  test('care events of today from the morning on', () => {
    // 'a' and 'b' are for the other member and differ in who is responsible: the viewer is told of
    // 'a' alone. 'c' is done, 'd' is tomorrow and 'e' is in the log. 'f' has neither a time nor a
    // type with a text, so it takes the fallback word and the shorter body.
    const careEvents = [
      aCareEvent({ timeIso: '23:00', id: 'a', responsibleId: 'member_anna', memberId: grown.id }),
      aCareEvent({ id: 'b', responsibleId: grown.id, memberId: grown.id }),
      aCareEvent({ id: 'c', status: 'DONE' }),
      aCareEvent({ id: 'd', dateIso: '2025-03-04' }),
      aCareEvent({ id: 'e' }),
      aCareEvent({ id: 'f', timeIso: '', type: 'NEW_TYPE' as never }),
    ];
    const items = feed({ members, careEvents }, { logEntries: [anEntry({ careEventId: 'e' })] });
    expect(said(items)).toEqual([
      'info: Care event: Check-up | Anna · Vet visit · at 23:00',
      'info: Dose time | ',
      'info: Care event: Check-up | Anna · Care',
    ]);
    // 23:00 lies 11 hours ahead of noon and therefore sorts first, the log entry is dated now, and
    // the untimed event is 6 seconds back.
    expect(items.map((item) => item.createdAtMs - NOW)).toEqual([11 * HOUR_MS, 0, -6000]);
  });
});

test('the sections follow what is unread, and then the days', () => {
  // One minute before local midnight, a day worked out even slightly late would slip into the next
  // group. Items are read by default, as unread ones would skip the grouping by day.
  const at = (id: string, date: string, read = true) =>
    ({ id, read, createdAtMs: localDateTimeToEpochMs(date, '23:59') }) as InboxItem;
  // 'a' is the oldest but unread, so it heads the list. 'b' is dated tomorrow and falls to the
  // last group. 'd' stands between 'c' and 'e' to show that a group gathers its items and keeps
  // their order.
  const items = [
    at('a', '2025-01-01', false),
    at('b', '2025-03-04'),
    at('c', FIRST_DAY),
    at('d', '2025-03-02'),
    at('e', FIRST_DAY),
  ];
  const sections = groupNotificationInboxSections(items, FIRST_DAY, 'EN');
  expect(sections.map(({ title, items }) => [title, ...idsOf(items)])).toEqual([
    ['New', 'a'],
    ['Today', 'c', 'e'],
    ['Yesterday', 'd'],
    ['Earlier', 'b'],
  ]);
  // Both fixed titles are filled whatever language was asked for.
  expect(sections[0]).toMatchObject({ key: 'UNREAD', titleRu: 'Новые', titleEn: 'New' });
  // The slice holds just 'd', so three groups are empty and must be gone. With no language given,
  // the title follows the app's own, set to Russian before each test.
  expect(groupNotificationInboxSections(items.slice(3, 4), FIRST_DAY)).toMatchObject([{ title: 'Вчера' }]);
});

// Walks the limits of the minute count: -30 and 59 seconds are just now, 60 seconds are one
// minute, 59 minutes 59 seconds round down to 59, and a full 60 minutes switch to the clock time.
test.each([
  ['12:00:30', '12:00:00', 'just now'],
  ['12:00:00', '12:00:59', 'just now'],
  ['12:00:00', '12:01:00', '1m ago'],
  ['11:00:01', '12:00:00', '59m ago'],
  ['11:00:00', '12:00:00', '11:00'],
])('%s seen at %s reads "%s"', (created, now, expected) => {
  // A date and time without a zone is parsed as local time, which matches the local clock time in
  // the result.
  const at = (time: string) => Date.parse(`${FIRST_DAY}T${time}`);
  expect(formatRelativeNotificationTime(at(created), at(now), FIRST_DAY, 'EN')).toBe(expected);
});

test('times of other days say which', () => {
  const created = localDateTimeToEpochMs('2025-03-02', '23:50');
  // today is left undefined, so it is derived from the moment of viewing, and a missing language
  // takes the default 'RU'.
  const seen = (date: string, time: string, language?: string) =>
    formatRelativeNotificationTime(created, localDateTimeToEpochMs(date, time), undefined, language);
  // Fifty minutes have passed over midnight, and the minutes still win. At 01:00 it is 70, so the
  // day is named.
  expect(seen(FIRST_DAY, '00:40', 'EN')).toBe('50m ago');
  expect(seen(FIRST_DAY, '01:00', 'EN')).toBe('Yesterday, 23:50');
  expect(seen('2025-03-04', '01:00', 'EN')).toBe('Mar 2, 23:50');
  expect(seen('2025-03-04', '01:00')).toBe('2 мар, 23:50');
});

test('damaged records of every kind leave the rest of the feed in place', () => {
  const course = aCourse({ pendingUpdate: null });
  const medicine = aMedicine({
    batches: [],
    activeConsumers: [],
    expiryDateIso: '2025-03-02',
    openedDateIso: null,
  });
  // Each list of the snapshot is paired with damaged copies of one complete record of its kind.
  const kinds: [keyof AppSnapshot, object[]][] = [
    ['intakeSlots', damagedCopies(aSlot({ oneTimeOverrideTimeIso: null, oneTimeOverrideDateIso: null }))],
    ['medications', damagedCopies(course)],
    ['cabinetMedicines', damagedCopies(medicine)],
    ['careEvents', damagedCopies(aCareEvent({ timeIso: '23:00' }))],
  ];
  // A sound course and slot surround the damaged record, so code that joins the lists still has
  // something to work on.
  const sound = { medications: [course], intakeSlots: [aSlot()], careEvents: [], cabinetMedicines: [] };
  for (const [list, records] of kinds) {
    for (const record of records) {
      // The computed key replaces one list with a single damaged record, so a failure points to
      // that record alone.
      const items = feed({ ...sound, [list]: [record] }, { syncStatus: 'auth_expired' });
      // A damaged record may or may not yield an item, so only the sign-in item is required. The
      // record stands on both sides so that a failure prints it.
      expect([record, idsOf(items)]).toEqual([record, expect.arrayContaining(['sys:auth_expired'])]);
    }
  }
  // Reminders are held to more: whatever is damaged in these copies, the reminder itself must
  // still appear, and nothing else.
  for (const reminder of damagedCopies(aReminder({ slotId: 's', message: '' }))) {
    expect(idsOf(feed({}, { familyReminders: [reminder] }))).toEqual(['fam:r']);
  }
});
