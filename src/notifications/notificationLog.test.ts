/*
 * Checks the notification log as plain functions over lists and JSON texts, with a faked clock and
 * English texts. The cases follow an entry's life: it is made from a received notification, added
 * to the log, read back from storage and resolved to the screen it opens. Many sit right at a
 * limit (thirty days, two minutes, sixty entries, 250 read marks), so a changed comparison sign
 * shows up at once.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import {
  appendNotificationLogEntry,
  logEntryFromOsNotification,
  notificationLogPrefKey,
  notificationReadIdsPrefKey,
  parseStoredNotificationLog,
  parseStoredReadIds,
  resolveRouteForLogEntry,
} from './notificationLog';
import type { NotificationLogEntry } from './types';

/**
 * Divides evenly by 60000 and by 5000, so MINUTE is the whole number 29000000 and the ids expected
 * below need no rounding.
 */
const NOW = 1_740_000_000_000;
const MINUTE = NOW / 60_000;
const DAY_MS = 86_400_000;

/**
 * Two entries made without overrides say the same at the same time, so appending one to the other
 * replaces it. Cases that want both have to change the title or body.
 */
function anEntry(overrides: Partial<NotificationLogEntry> = {}): NotificationLogEntry {
  return {
    id: 'a',
    category: 'INTAKE',
    severity: 'info',
    title: 'Dose time',
    body: '',
    createdAtMs: NOW,
    ...overrides,
  };
}

const idsOf = (log: readonly NotificationLogEntry[]) => log.map((entry) => entry.id);

// The function returned here is run by vitest as the cleanup after each test, which brings the
// real clock back.
beforeEach(() => {
  syncI18nLocale('en');
  vi.useFakeTimers({ now: NOW });
  return () => vi.useRealTimers();
});

// Characters outside Latin letters, digits, dot, underscore and hyphen become one underscore each,
// the rest is cut at 64, and an empty key falls back to "local".
test.each([
  ['user 1/2', 'user_1_2'],
  ['Ж.a-b_c', '_.a-b_c'],
  ['x'.repeat(100), 'x'.repeat(64)],
  ['', 'local'],
])('the account %o has its own log', (accountKey, part) => {
  expect(notificationLogPrefKey(accountKey)).toBe(`kalvio_notif_log_v1_${part}`);
  expect(notificationReadIdsPrefKey(accountKey)).toBe(`kalvio_notif_read_v1_${part}`);
});

describe('reading the stored log', () => {
  const read = (entries: unknown) => parseStoredNotificationLog(JSON.stringify(entries), NOW);

  test('an entry comes back as it was stored, without fields that are none', () => {
    const entry = anEntry({ severity: 'error', body: 'Now', slotId: ' s ', route: '/today' });
    // References are taken as they are, so " s " keeps its blanks, while id, title and body are
    // trimmed. An empty or non-text reference and an unknown field vanish without costing the
    // entry.
    expect(read([{ ...entry, careEventId: '', medicineId: 7, foreign: true }])).toEqual([entry]);
  });

  test('what cannot be an entry is dropped alone', () => {
    // The second entry is one millisecond inside the thirty days. Its unknown severity and missing
    // body are replaced by defaults instead of dropping it.
    const kept = [
      anEntry(),
      { ...anEntry({ id: 'b', createdAtMs: NOW - 30 * DAY_MS + 1 }), severity: 'loud', body: null },
    ];
    // An entry of exactly thirty days is already too old, because the comparison is strict. Most
    // of these carry the id "a", so one that slipped through would appear as an additional "a"
    // below.
    const dropped = [
      anEntry({ id: ' ' }),
      anEntry({ title: ' ' }),
      { ...anEntry(), category: 'OTHER' },
      anEntry({ createdAtMs: NOW - 30 * DAY_MS }),
      { ...anEntry(), createdAtMs: String(NOW) },
      ...[null, 'text', 5, [anEntry()]],
    ];
    const log = read([...dropped, ...kept]);
    expect(idsOf(log)).toEqual(['a', 'b']);
    expect(log[1]).toMatchObject({ severity: 'info', body: '' });
  });

  test('the newest sixty, newest first', () => {
    // Stored oldest first: entry 0 is dated NOW - 70 and entry 69 is dated NOW - 1. Reading
    // therefore has to sort before it cuts, which leaves 69 down to 10.
    const entries = Array.from({ length: 70 }, (_, i) => anEntry({ id: `${i}`, createdAtMs: NOW - 70 + i }));
    expect(idsOf(read(entries))).toEqual(Array.from({ length: 60 }, (_, i) => `${69 - i}`));
  });

  test.each([null, undefined, '', '{', '{}', 'null', '"text"', '5'])('%o is an empty log', (stored) => {
    expect(parseStoredNotificationLog(stored)).toEqual([]);
    expect(parseStoredReadIds(stored)).toEqual([]);
  });
});

test('the last 250 read marks count, as they were written', () => {
  // Makes 251 ids, from " 0" to " 250", whose leading blank has to survive reading.
  const ids = Array.from({ length: 251 }, (_, i) => ` ${i}`);
  // The four useless elements are removed before counting. Were they counted, the last 250 places
  // would hold fewer real ids; as it is, just " 0" falls out.
  expect(parseStoredReadIds(JSON.stringify([5, null, ...ids, ' ', {}]))).toEqual(ids.slice(1));
});

describe('adding an entry', () => {
  // "new" has the default title and "old" another one, so an added entry with default texts can
  // match "new" but not "old".
  const log = [
    anEntry({ id: 'new', createdAtMs: NOW }),
    anEntry({ id: 'old', title: 'x', createdAtMs: NOW - 10 }),
  ];

  // Equal times keep the added entry in front, because it is put first and the sort is stable. The
  // two-minute limit is strict in both directions: 119999 ms apart is the same notification,
  // 120000 ms is another. The entry dated 1 stays despite its age, since the retention limit is
  // applied to the others and not to the one being added.
  test.each<[what: string, added: Partial<NotificationLogEntry>, expected: string[]]>([
    ['in time order', { id: 'b', title: 'y', createdAtMs: NOW - 5 }, ['new', 'b', 'old']],
    ['before others of its time', { id: 'b', title: 'y' }, ['b', 'new', 'old']],
    ['stamped with now when it has no time', { id: 'b', title: 'y', createdAtMs: 0 }, ['b', 'new', 'old']],
    ['in place of the one with its id, though it is older', { id: 'new', createdAtMs: 1 }, ['old', 'new']],
    [
      'in place of one that says the same, up to two minutes later',
      { id: 'b', createdAtMs: NOW + 119_999 },
      ['b', 'old'],
    ],
    ['or earlier', { id: 'b', createdAtMs: NOW - 119_999 }, ['old', 'b']],
    ['but not after two minutes', { id: 'b', createdAtMs: NOW + 120_000 }, ['b', 'new', 'old']],
    ['nor when it says something else', { id: 'b', body: 'z' }, ['b', 'new', 'old']],
    ['not without an id', { id: ' ', title: 'y' }, ['new', 'old']],
    ['not without a title', { id: 'b', title: ' ' }, ['new', 'old']],
  ])('%s', (_, added, expected) => {
    // Sorting works in place, so this copy would reveal it if the caller's own list were ever
    // sorted or changed.
    const before = structuredClone(log);
    expect(idsOf(appendNotificationLogEntry(log, anEntry(added), NOW))).toEqual(expected);
    expect(log).toEqual(before);
  });

  test('entries of more than thirty days go, and there are never more than sixty', () => {
    // Each title differs, so nothing is replaced as a duplicate and the limit of sixty alone
    // decides: the added entry pushes out the oldest.
    const full = Array.from({ length: 60 }, (_, i) =>
      anEntry({ id: `${i}`, title: `${i}`, createdAtMs: NOW - i }),
    );
    expect(idsOf(appendNotificationLogEntry(full, anEntry({ id: 'b' }), NOW))).toHaveLength(60);
    // Thirty days on, even the entry dated NOW has reached the limit and goes. The added one is
    // just as old but remains, being exempt from the check.
    expect(idsOf(appendNotificationLogEntry(full, anEntry({ id: 'b' }), NOW + 30 * DAY_MS))).toEqual(['b']);
  });
});

describe('the entry of a received notification', () => {
  // The blanks around both texts show that they are trimmed on the way into an entry.
  const said = { title: ' Hello ', body: ' You ', dateMs: NOW };

  // Ids must come out the same when one notification is reported twice, so they use a given id
  // where there is one and otherwise a span of time. For the test push, NOW + 4999 still falls
  // into the same five seconds as NOW. A versionCode that is a number isn't accepted as text, so
  // that update gets the minute. A date below 1000000000000 isn't believed and the current time is
  // used.
  test.each<[what: string, notification: object, expected: Partial<NotificationLogEntry>]>([
    [
      'an update',
      { ...said, data: { type: 'app_update', versionCode: '41' } },
      {
        id: 'log:update:41',
        category: 'SYSTEM',
        severity: 'info',
        title: 'Hello',
        body: 'You',
        route: '/profile/updates',
      },
    ],
    [
      'an update of which nothing is known',
      { title: 'x', dateMs: NOW, data: { type: 'app_update', versionCode: 41 } },
      { id: `log:update:${MINUTE}`, body: 'Open Updates to install the latest version.' },
    ],
    [
      'a reminder from the family',
      { ...said, identifier: 'os', data: { type: 'family_reminder', reminderId: 'r' } },
      { id: 'log:fam:r', category: 'FAMILY', route: '/(tabs)/today', familyReminderId: 'r' },
    ],
    [
      'one without an id',
      { body: 'x', dateMs: NOW, data: { type: 'family_reminder' } },
      { id: `log:fam:${NOW}`, title: 'Kalvio family reminder' },
    ],
    [
      'a care event',
      { body: 'x', dateMs: NOW, data: { slotId: 'care_e' } },
      {
        id: `log:care:e:${MINUTE}`,
        category: 'INTAKE',
        title: 'Care procedure reminder',
        route: '/care-event/e',
        careEventId: 'e',
      },
    ],
    [
      'an intake',
      { title: 'x', dateMs: NOW, data: { slotId: 's' } },
      { id: `log:intake:s:${MINUTE}`, category: 'INTAKE', body: '', route: '/intake/s', slotId: 's' },
    ],
    [
      'a test',
      { title: 'x', dateMs: NOW + 4999, data: { type: 'push_test' } },
      { id: `log:test:${NOW / 5000}`, category: 'SYSTEM', severity: 'success', route: '/profile/reminders' },
    ],
    [
      'one that only its channel tells',
      { ...said, identifier: 'os', data: { channelId: 'kalvio_updates_bell' } },
      { id: 'log:os:os', category: 'SYSTEM', route: '/profile/updates' },
    ],
    [
      'one that only its title tells',
      { title: 'Reminder from Anna about the evening', dateMs: NOW },
      { id: `log:os:Reminder from Anna about:${MINUTE}`, category: 'FAMILY', route: '/(tabs)/today' },
    ],
    [
      'a test intake',
      { body: 'x', dateMs: NOW, data: { slotId: 'test_preview_slot' } },
      { id: `log:os::${MINUTE}`, category: 'INTAKE', title: 'Kalvio notification', route: '/(tabs)/today' },
    ],
    ['dated in seconds', { ...said, dateMs: 999_999_999_999 }, { createdAtMs: NOW }],
    ['dated in parts of milliseconds', { ...said, dateMs: NOW - 0.5 }, { createdAtMs: NOW - 1 }],
    [
      'with fields of other types',
      { title: 5, body: 'x', dateMs: '1', data: 'x', identifier: {} },
      { createdAtMs: NOW },
    ],
  ])('%s', (_, notification, expected) =>
    expect(logEntryFromOsNotification(notification)).toMatchObject(expected),
  );

  // With nothing but a title, its wording decides, in several languages. A version number alone
  // doesn't make an update: "Kalvio v2.4" ends up under INTAKE, as does a title that matches
  // nothing else.
  test.each([
    ['Новая версия Kalvio 2.4', 'SYSTEM'],
    ['Kalvio v2.4 загружана', 'SYSTEM'],
    ['Kalvio v2.4', 'INTAKE'],
    ['Напамін ад Ганны', 'FAMILY'],
    ['Отбасылық еске салу', 'FAMILY'],
    ['Пора принять', 'INTAKE'],
  ])('%o alone is sorted under %s', (title, category) =>
    expect(logEntryFromOsNotification({ title })?.category).toBe(category),
  );

  // A slot id doesn't save a notification without words, whereas a body alone was enough in the
  // cases above.
  test('there is none when it says nothing', () => {
    expect(logEntryFromOsNotification({ title: ' ', body: null, data: { slotId: 's' } })).toBeNull();
  });
});

// The rows show the precedence: care event, then intake, then medicine, then the stored route. The
// test slot has no screen of its own and is passed over, and a route outside the known ones opens
// nothing.
test.each<[Partial<NotificationLogEntry>, expected: unknown]>([
  [
    { careEventId: 'e', slotId: 's' },
    { pathname: '/care-event/[id]', params: { id: 'e' } },
  ],
  [
    { slotId: 's', medicineId: 'm' },
    { pathname: '/intake/[id]', params: { id: 's' } },
  ],
  [
    { slotId: 'test_preview_slot', medicineId: 'm' },
    { pathname: '/cabinet/[id]', params: { id: 'm' } },
  ],
  [{ route: '/profile/updates' }, { pathname: '/profile/updates', params: { autoCheck: '1' } }],
  [{ route: '/profile/reminders' }, { pathname: '/profile/reminders' }],
  [{ route: '/today' }, { pathname: '/(tabs)/today' }],
  [{ route: '/profile/privacy' }, null],
  [{}, null],
])('an entry with %o opens %o', (fields, expected) =>
  expect(resolveRouteForLogEntry(anEntry(fields))).toEqual(expected),
);
