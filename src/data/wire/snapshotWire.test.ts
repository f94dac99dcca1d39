/*
 * Checks both wire documents by encoding, passing through JSON text and decoding, and then by
 * decoding incomplete or damaged input. The clock is fixed for each test, because some defaults
 * are taken from the current time. One course and one member serve as shared samples, and each
 * carries something that a stricter or poorer format would lose.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import { readableCourse } from '@/domain/records/readableCourse';
import {
  DEFAULT_CALENDAR_SETTINGS,
  DEFAULT_FAMILY_SETTINGS,
  DEFAULT_REMINDER_SETTINGS,
} from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { aCourse } from '../../../tests/fixtures/smallFamily';
import {
  decodePrivateVaultFromWire,
  decodeSnapshotFromWire,
  encodePrivateVaultForWire,
  encodeSnapshotForWire,
} from './snapshotWire';

/**
 * The doses by time of day are not part of the schedule's text, so they come back only if the
 * schedule object itself travels.
 */
const course = aCourse({
  id: 'course_1',
  memberId: 'member_self',
  schedule: { kind: 'DAILY', daysOfWeek: [1], times: ['08:00'], slotDoses: { '08:00': 2 } },
});

/**
 * A field that the decoder does not know. It must survive, since records are taken whole.
 */
const members = [{ id: 'member_self', name: 'Anna', shoeSize: 38 }];

// Without an offset the time is read as local. The last active date and the vault's time of change
// fall back to the clock, and a moving one would make their expected values uncertain.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-02-03T12:00:00') }));
afterEach(() => void vi.useRealTimers());

describe('the snapshot document', () => {
  it('carries a family there and back through text', () => {
    const family: AppSnapshot = {
      ...createEmptySnapshot('Anna', 'Home', undefined, 'BE'),
      medications: [course],
      achievementUnlocks: { 'local::cabinet_assembled': '2026-01-01T00:00:00.000Z' },
    };
    // The courses are set apart because encoding adds a field to them. Decoding leaves that text
    // on the course, so the result is compared with the courses of the document and not with those
    // of the family.
    const { medications, ...rest } = JSON.parse(JSON.stringify(encodeSnapshotForWire(family)));
    expect(medications).toEqual([{ ...course, scheduleEncoded: 'DAILY|1|08:00' }]);
    expect(decodeSnapshotFromWire({ ...rest, medications })).toEqual({ ...family, medications });
  });

  it('writes its own version, whole family settings, and nothing it does not name', () => {
    // Version 1, no family settings and an unknown field: the encoder must replace the first, fill
    // in the second and leave out the third.
    const older = { ...createEmptySnapshot(), schemaVersion: 1, familySettings: undefined, draft: 'x' };
    const document = encodeSnapshotForWire(older);
    expect(document).toMatchObject({
      schemaVersion: 3,
      familySettings: DEFAULT_FAMILY_SETTINGS,
      achievementUnlocks: {},
    });
    expect(document).not.toHaveProperty('draft');
  });

  it('makes a bare document whole', () => {
    // Without a version the document counts as 2, not as the current 3. One given reminder setting
    // replaces its default and leaves the others in place.
    expect(decodeSnapshotFromWire({ members, reminderSettings: { advanceMinutes: 5 } })).toEqual({
      schemaVersion: 2,
      language: 'RU',
      themeMode: 'SYSTEM',
      memberNameDisplayMode: 'FULL',
      lastActiveDateIso: '2026-02-03',
      spaceName: 'Family',
      members,
      cabinetMedicines: [],
      medications: [],
      intakeSlots: [],
      shoppingItems: [],
      reminderSettings: { ...DEFAULT_REMINDER_SETTINGS, advanceMinutes: 5 },
      careEvents: [],
      weightRecords: [],
      calendarSettings: DEFAULT_CALENDAR_SETTINGS,
      familySettings: DEFAULT_FAMILY_SETTINGS,
      achievementUnlocks: {},
    });
  });

  // Theme names must match exactly, so "light" falls back to "SYSTEM". A version given as text
  // becomes a number. A list is no unlock map, and null settings contribute no fields, which
  // leaves the defaults.
  it.each([
    [{ language: 'ru-RU' }, { language: 'RU' }],
    [{ language: 'by' }, { language: 'BE' }],
    [{ language: 'fr' }, { language: 'RU' }],
    [{ themeMode: 'light' }, { themeMode: 'SYSTEM' }],
    [
      { themeMode: 'DARK', memberNameDisplayMode: 'INITIALS' },
      { themeMode: 'DARK', memberNameDisplayMode: 'INITIALS' },
    ],
    [{ schemaVersion: '1' }, { schemaVersion: 1 }],
    [
      { achievementUnlocks: ['x'], reminderSettings: null },
      { achievementUnlocks: {}, reminderSettings: DEFAULT_REMINDER_SETTINGS },
    ],
  ])('reads %j as %j', (fields, read) => {
    expect(decodeSnapshotFromWire({ members, ...fields })).toMatchObject(read);
  });

  it('takes the schedule from the object, else from the text, else as needed', () => {
    const { schedule, ...bare } = course;
    // The first text contradicts its schedule object on purpose, to show that the object wins. The
    // third course has neither, so the decoder reads an empty text, which gives PRN.
    const medications = [
      { ...course, scheduleEncoded: 'PRN|1|1' },
      { ...bare, scheduleEncoded: 'EVERY_N_HOURS|8|07:00' },
      { ...bare, schedule: null },
    ];
    const asNeeded = { kind: 'PRN', maxPerDay: 6, minIntervalHours: 4 };
    expect(
      decodeSnapshotFromWire({ members, medications })?.medications.map((read) => read.schedule),
    ).toEqual([schedule, { kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '07:00' }, asNeeded]);
    // One that lost it on this device reads the same.
    expect(readableCourse(JSON.parse(JSON.stringify(bare))).schedule).toEqual(asNeeded);
  });

  it('drops what is no record, and is no family without a member', () => {
    // An id must be a text that is not empty, so the number 7 does not count as one.
    const slots = [null, 'slot', { id: 7 }, { id: '' }, { id: 'slot_1' }];
    expect(decodeSnapshotFromWire({ members: [null, ...members], intakeSlots: slots })).toMatchObject({
      members,
      intakeSlots: [{ id: 'slot_1' }],
    });
    // Members are counted after unusable elements are dropped, so a list holding just null is no
    // family. Neither is a document that has a course but no member.
    for (const document of [
      null,
      'x',
      [],
      {},
      { members: [] },
      { members: [null] },
      { medications: [course] },
    ])
      expect(decodeSnapshotFromWire(document)).toBeNull();
  });
});

describe('the private vault document', () => {
  it('carries a vault there and back', () => {
    const vault = {
      ownerMemberId: 'member_self',
      medications: [course],
      intakeSlots: [],
      cabinetMedicines: [],
      updatedAtEpochMs: 5,
    };
    const document = JSON.parse(JSON.stringify(encodePrivateVaultForWire(vault)));
    expect(document.schemaVersion).toBe(3);
    // As with the snapshot, the decoded courses still carry their schedule text, and the
    // document's version is not part of the vault.
    expect(decodePrivateVaultFromWire(document)).toEqual({ ...vault, medications: document.medications });
  });

  it('is a vault when it has an owner or a record', () => {
    expect(decodePrivateVaultFromWire({ ownerMemberId: 'm' })).toEqual({
      ownerMemberId: 'm',
      medications: [],
      intakeSlots: [],
      cabinetMedicines: [],
      updatedAtEpochMs: Date.now(),
    });
    // One record is enough without an owner, who is then the empty text. A list of null holds no
    // record, so with no owner either the result is null.
    expect(decodePrivateVaultFromWire({ intakeSlots: [{ id: 's' }] })?.ownerMemberId).toBe('');
    expect(decodePrivateVaultFromWire({ medications: [null] })).toBeNull();
    expect(decodePrivateVaultFromWire(null)).toBeNull();
  });
});
