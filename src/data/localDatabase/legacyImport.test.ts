/*
 * Checks how the predecessor's database file becomes the app's own records, in two halves. The
 * first half writes files with plain SQL and imports them through a started storage, looking at
 * the result and at whether the file is still there. The second half hands rows straight to
 * `convertLegacyRowsToSnapshot`, so that present, zero and missing values can be told apart
 * without a file. The first half begins each test with no files, because the import decides by
 * their presence.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { databaseExists } from '@/platform/database';
import { deleteAllFiles, PREDECESSOR, startApp, writePlainFile } from '../../../tests/fixtures/localDatabase';
import { convertLegacyRowsToSnapshot, type LegacyRows } from './legacyRows';

// Vitest lifts this call above the imports, so the storage code gets the fixture's store from its
// first import on.
vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));

/**
 * The conversion maps over all six tables, so each must at least be an empty list; a test
 * overrides just those it looks at.
 */
const noRows: LegacyRows = {
  family_members: [],
  cabinet_medicines: [],
  medication_stocks: [],
  intake_slots: [],
  shopping_items: [],
  sync_outbox: [],
};

describe("the predecessor's file", () => {
  beforeEach(deleteAllFiles);

  // The second member has an empty name and no role, so both defaults show. The first statement
  // alone makes a table without rows.
  const MEMBERS = [
    'CREATE TABLE family_members (id TEXT, name TEXT, role TEXT, isCurrentUser INTEGER)',
    "INSERT INTO family_members VALUES ('m1', 'Anna', 'ORGANIZER', 1), ('m2', '', NULL, 0)",
  ];

  it('gives its family, and stays until that is saved', async () => {
    // This table of slots has no column for the scheduled time, which must come out as null. The
    // tables of medicines, stocks, shopping and outbox do not exist, and must count as empty.
    await writePlainFile(PREDECESSOR, [
      ...MEMBERS,
      'CREATE TABLE intake_slots (id TEXT, medicationId TEXT, memberId TEXT, dateIso TEXT, status TEXT)',
      "INSERT INTO intake_slots VALUES ('s1', 'c1', 'm1', '2024-05-01', 'TAKEN')",
    ]);
    const storage = startApp();
    // The second round shows that reading does not use the file up: an import whose result was
    // never saved can be repeated.
    for (let attempt = 0; attempt < 2; attempt++)
      expect(await storage.tryImportLegacyDb()).toMatchObject({
        snapshot: {
          members: [
            { name: 'Anna', isCurrentUser: true },
            { name: 'Участник', role: 'MEMBER_WITH_DEVICE' },
          ],
          intakeSlots: [{ id: 's1', status: 'TAKEN', scheduledTimeIso: null }],
          medications: [],
        },
        outbox: [],
      });
    await storage.deleteLegacyDb();
    expect(await storage.tryImportLegacyDb()).toBeNull();
  });

  // In both cases the reading succeeds and finds no family. That, and not an error, is what allows
  // the deletion.
  it.each([
    ['without a table of members', ['CREATE TABLE notes (id)']],
    ['without a member', MEMBERS.slice(0, 1)],
  ])('is deleted %s', async (_, statements) => {
    await writePlainFile(PREDECESSOR, statements);
    expect(await startApp().tryImportLegacyDb()).toBeNull();
    expect(await databaseExists(PREDECESSOR)).toBe(false);
  });

  it('stays when its members cannot be read', async () => {
    // The added column is computed when it is read, and `json('{')` then raises an error. So the
    // table exists and has rows, but selecting them fails.
    await writePlainFile(PREDECESSOR, [
      ...MEMBERS,
      "ALTER TABLE family_members ADD COLUMN damage AS (json('{'))",
    ]);
    expect(await startApp().tryImportLegacyDb()).toBeNull();
    expect(await databaseExists(PREDECESSOR)).toBe(true);
  });
});

describe("the predecessor's rows", () => {
  it('keep what they hold', () => {
    const { snapshot } = convertLegacyRowsToSnapshot({
      ...noRows,
      cabinet_medicines: [
        { id: 'cab', name: 'Iron', packSize: 0, shelfLifeAfterOpeningDays: 0, isArchived: 1, gtin: 460 },
      ],
      medication_stocks: [
        {
          id: 'c1',
          memberId: 'm1',
          scheduleEncoded: 'DAILY|1|08:00',
          startDateIso: '2024-01-01',
          dailyConsumption: 0,
          status: 'PAUSED',
          expiryDateIso: '2025-01-01',
        },
      ],
      shopping_items: [{ id: 'shop', memberIdsEncoded: 'a,,b', packCount: 2 }],
    });
    // 0 stays 0 as a pack size but means no shelf life, and the number 460 becomes a text.
    expect(snapshot.cabinetMedicines).toMatchObject([
      { packSize: 0, shelfLifeAfterOpeningDays: null, isArchived: true, gtin: '460' },
    ]);
    expect(snapshot.medications).toMatchObject([
      {
        schedule: { kind: 'DAILY', daysOfWeek: [1], times: ['08:00'] },
        startDateIso: '2024-01-01',
        dailyConsumption: 0,
        status: 'PAUSED',
        expiryDateIso: '2025-01-01',
      },
    ]);
    expect(snapshot.shoppingItems).toMatchObject([{ memberIds: ['a', 'b'], packCount: 2 }]);
  });

  it('get defaults for what they lack', () => {
    // The missing start date falls back to today, so the clock is fixed. Without a zone this text
    // is read as local time.
    vi.useFakeTimers({ now: new Date('2026-02-03T12:00:00') });
    const { snapshot, outbox } = convertLegacyRowsToSnapshot({
      ...noRows,
      cabinet_medicines: [{ id: 'cab', packSize: null }],
      medication_stocks: [{ id: 'c1', memberId: 'm1' }],
      shopping_items: [{ id: 'shop', memberIdsEncoded: null }],
      sync_outbox: [{ clientMutationId: 'x' }],
    });
    // The real clock returns before the expectations, so that one that fails does not leave later
    // tests with the fixed one.
    vi.useRealTimers();
    expect(snapshot.cabinetMedicines).toMatchObject([{ form: 'TABLET', packSize: 30, defaultDoseAmount: 1 }]);
    expect(snapshot.medications).toMatchObject([
      {
        schedule: { kind: 'PRN', maxPerDay: 6, minIntervalHours: 4 },
        startDateIso: '2026-02-03',
        dailyConsumption: null,
      },
    ]);
    expect(snapshot.shoppingItems).toMatchObject([{ memberIds: [], packCount: 1, reason: 'MANUAL' }]);
    expect(snapshot).not.toHaveProperty('familySettings');
    expect(outbox).toMatchObject([
      {
        entityType: 'intake_slot',
        operation: 'UPSERT',
        payloadJson: '{}',
        createdAtEpochMs: expect.any(Number),
        attempts: 0,
      },
    ]);
  });
});
