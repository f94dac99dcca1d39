/*
 * Turns the rows of the predecessor's six tables into one snapshot and one outbox, without
 * touching a database. Each table goes through its own row function, which makes one record of
 * each row and keeps their order; no row is dropped, and references between tables are not
 * checked. Two helpers at the end, `text` and `number`, decide what counts as missing, and they
 * differ about 0. Whatever does not come from the rows comes from the clock, the active locale,
 * the app's texts and the default settings.
 */
import { todayIso } from '@/core/dates';
import { localeToAppLanguage } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import { decodeScheduleConfig } from '@/data/wire/scheduleCode';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import type { CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type {
  CourseStatus,
  DosageUnit,
  MealRelation,
  MedicationForm,
  MemberRole,
  ShoppingReason,
  SkipReason,
  SlotStatus,
  SyncEntityType,
} from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { OutboxMutation } from '@/domain/records/outbox';
import { DEFAULT_CALENDAR_SETTINGS, DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { SqlValue } from '@/platform/database/types';
import type { TableRow } from './tableRows';

/** Columns with one of the app's own words, which the predecessor wrote in the same way. */
type RowWith<Words> = TableRow & { [Column in keyof Words]?: Words[Column] | null };

/** The predecessor's tables, by name. */
export interface LegacyRows {
  /**
   * These types describe the words but do not check them: a word that is neither null nor empty is
   * passed on as it stands.
   */
  family_members: RowWith<{ role: MemberRole }>[];
  cabinet_medicines: RowWith<{ form: MedicationForm; defaultDoseUnit: DosageUnit }>[];
  medication_stocks: RowWith<{
    form: MedicationForm;
    doseUnit: DosageUnit;
    mealRelation: MealRelation;
    status: CourseStatus;
  }>[];
  intake_slots: RowWith<{ status: SlotStatus; preTakenStatus: SlotStatus; skipReason: SkipReason }>[];
  shopping_items: RowWith<{ form: MedicationForm; reason: ShoppingReason }>[];
  sync_outbox: RowWith<{ entityType: SyncEntityType }>[];
}

/**
 * The snapshot does not contain the outbox, so whoever saves the import has to save both parts.
 */
export interface LegacyImport {
  snapshot: AppSnapshot;
  outbox: OutboxMutation[];
}

/** Makes a family of the predecessor's tables, with the fields that it knew and no others. */
export function convertLegacyRowsToSnapshot(rows: LegacyRows): LegacyImport {
  // Empty tables simply give empty lists, even for the members; the import turns away a file
  // without members before it calls this. The default settings are copied, so that setting a field
  // on this family's settings does not alter the shared constants.
  return {
    snapshot: {
      schemaVersion: 3,
      language: localeToAppLanguage(getActiveLocale()),
      themeMode: 'SYSTEM',
      memberNameDisplayMode: 'FULL',
      lastActiveDateIso: todayIso(),
      spaceName: tCore('defaults.family'),
      members: rows.family_members.map(toMember),
      cabinetMedicines: rows.cabinet_medicines.map(toCabinetMedicine),
      medications: rows.medication_stocks.map(toCourse),
      intakeSlots: rows.intake_slots.map(toSlot),
      shoppingItems: rows.shopping_items.map(toShoppingItem),
      reminderSettings: { ...DEFAULT_REMINDER_SETTINGS },
      careEvents: [],
      weightRecords: [],
      calendarSettings: { ...DEFAULT_CALENDAR_SETTINGS },
    },
    outbox: rows.sync_outbox.map(toMutation),
  };
}

/**
 * The role uses `||` and not `??`, so an empty word gets the default just as null does. SQLite
 * keeps flags as 0 and 1, and a column that the file lacks counts as false. The row ('m2', '',
 * NULL, 0) thus becomes 'Участник' with the role 'MEMBER_WITH_DEVICE', not the current user.
 */
function toMember(row: LegacyRows['family_members'][number]): FamilyMember {
  return {
    id: String(row.id),
    // The predecessor spoke only Russian, and so do the names in its data.
    name: text(row.name, 'Участник'),
    role: row.role || 'MEMBER_WITH_DEVICE',
    hasOwnDevice: Boolean(row.hasOwnDevice),
    contact: text(row.contact, ''),
    initials: text(row.initials, ''),
    isCurrentUser: Boolean(row.isCurrentUser),
    isArchived: Boolean(row.isArchived),
    avatarBase64: text(row.avatarBase64, null),
  };
}

/**
 * A pack size of 0 is kept, while a missing one becomes the usual size. The shelf life goes the
 * other way: `number` would keep its 0, and the `|| null` after it turns that into none, so 14
 * stays 14 and 0 becomes null.
 */
function toCabinetMedicine(row: LegacyRows['cabinet_medicines'][number]): CabinetMedicine {
  return {
    id: String(row.id),
    name: text(row.name, ''),
    form: row.form || 'TABLET',
    defaultDoseAmount: number(row.defaultDoseAmount, 1),
    defaultDoseUnit: row.defaultDoseUnit || 'TABLET',
    remainingUnits: number(row.remainingUnits, 0),
    packSize: number(row.packSize, USUAL_PACK_SIZE),
    expiryDateIso: text(row.expiryDateIso, null),
    openedDateIso: text(row.openedDateIso, null),
    shelfLifeAfterOpeningDays: number(row.shelfLifeAfterOpeningDays, null) || null,
    gtin: text(row.gtin, null),
    batchNumber: text(row.batchNumber, null),
    note: text(row.note, null),
    inShoppingList: Boolean(row.inShoppingList),
    replenishedToday: Boolean(row.replenishedToday),
    isArchived: Boolean(row.isArchived),
  };
}

/** Fields that courses no longer have travel on like any other unknown field. */
type LegacyCourse = Course &
  Pick<CabinetMedicine, 'expiryDateIso' | 'openedDateIso' | 'shelfLifeAfterOpeningDays'> & {
    /**
     * Null where the old row has no usable number; 0 stays 0.
     */
    average14DayConsumption: number | null;
  };

/**
 * The wider return type is what lets this literal name the old fields, since TypeScript refuses
 * unknown fields in a literal typed as a plain `Course`. A missing schedule is passed to the
 * decoder as null and comes back as 'PRN', at most 6 a day and 4 hours apart; 'DAILY|1|08:00'
 * gives day 1 at 08:00. Missing remaining units become 0, but a missing daily consumption stays
 * null, so that unknown is not mistaken for none.
 */
function toCourse(row: LegacyRows['medication_stocks'][number]): LegacyCourse {
  return {
    id: String(row.id),
    memberId: String(row.memberId),
    name: text(row.name, ''),
    form: row.form || 'TABLET',
    doseAmount: number(row.doseAmount, 1),
    doseUnit: row.doseUnit || 'TABLET',
    unitsPerIntake: number(row.unitsPerIntake, 1),
    mealRelation: row.mealRelation || 'ANYTIME',
    schedule: decodeScheduleConfig(text(row.scheduleEncoded, null)),
    startDateIso: text(row.startDateIso, todayIso()),
    remainingUnits: number(row.remainingUnits, 0),
    packSize: number(row.packSize, USUAL_PACK_SIZE),
    dailyConsumption: number(row.dailyConsumption, null),
    average14DayConsumption: number(row.average14DayConsumption, null),
    expiryDateIso: text(row.expiryDateIso, null),
    openedDateIso: text(row.openedDateIso, null),
    shelfLifeAfterOpeningDays: number(row.shelfLifeAfterOpeningDays, null) || null,
    status: row.status || 'ACTIVE',
    inShoppingList: Boolean(row.inShoppingList),
    replenishedToday: Boolean(row.replenishedToday),
    cabinetMedicineId: text(row.cabinetMedicineId, null),
  };
}

/**
 * A missing status becomes 'UPCOMING', but a missing earlier status stays null. Nothing is
 * inferred from one field for another: a slot that is 'TAKEN' without a time keeps its status,
 * with null as its time.
 */
function toSlot(
  row: LegacyRows['intake_slots'][number],
): IntakeSlot & { reminderSentAtMillis: number | null } {
  return {
    id: String(row.id),
    medicationId: String(row.medicationId),
    memberId: String(row.memberId),
    dateIso: String(row.dateIso),
    scheduledTimeIso: text(row.scheduledTimeIso, null),
    oneTimeOverrideTimeIso: text(row.oneTimeOverrideTimeIso, null),
    status: row.status || 'UPCOMING',
    preTakenStatus: row.preTakenStatus || null,
    takenAtIso: text(row.takenAtIso, null),
    markedByMemberId: text(row.markedByMemberId, null),
    skipReason: row.skipReason || null,
    reminderSentAtMillis: number(row.reminderSentAtMillis, null),
    note: text(row.note, null),
  };
}

/**
 * The members' ids are one text, separated by commas. Splitting leaves an empty piece where
 * nothing stands between two commas, and the filter drops it: 'a,,b' gives ['a', 'b'], and a null
 * column gives [].
 */
function toShoppingItem(row: LegacyRows['shopping_items'][number]): ShoppingItem {
  return {
    id: String(row.id),
    medicationId: text(row.medicationId, null),
    cabinetMedicineId: text(row.cabinetMedicineId, null),
    name: text(row.name, ''),
    form: row.form || 'TABLET',
    packSize: number(row.packSize, USUAL_PACK_SIZE),
    packCount: number(row.packCount, 1),
    memberIds: text(row.memberIdsEncoded, '').split(',').filter(Boolean),
    reason: row.reason || 'MANUAL',
    isPurchased: Boolean(row.isPurchased),
    isTransferred: Boolean(row.isTransferred),
    note: text(row.note, null),
  };
}

/**
 * The id is kept, so a mutation that is imported twice replaces itself in the app's outbox. That
 * outbox is listed by creation time, so a row without one gets the present and comes after the
 * older ones.
 */
function toMutation(row: LegacyRows['sync_outbox'][number]): OutboxMutation {
  return {
    clientMutationId: String(row.clientMutationId),
    entityType: row.entityType || 'intake_slot',
    entityId: text(row.entityId, ''),
    operation: text(row.operation, 'UPSERT'),
    payloadJson: text(row.payloadJson, '{}'),
    createdAtEpochMs: number(row.createdAtEpochMs, Date.now()),
    attempts: number(row.attempts, 0),
    lastError: text(row.lastError, null),
  };
}

/** An empty text and 0 count as missing. */
function text<Fallback extends string | null>(
  value: SqlValue | undefined,
  fallback: Fallback,
): string | Fallback {
  // A number is turned into its digits, 460 into '460'. The type of the fallback carries over to
  // the result: with a text as fallback it is never null, so a caller may split it at once.
  return value ? String(value) : fallback;
}

/** 0 is a number like others. */
function number<Fallback extends number | null>(
  value: SqlValue | undefined,
  fallback: Fallback,
): number | Fallback {
  // Null has to be caught first, because `Number(null)` is 0 and a missing pack size would then be
  // read as 0 instead of the usual one. What cannot be read as a number gives NaN and, like an
  // infinite value, ends in the fallback.
  const read = value === null || value === undefined ? Number.NaN : Number(value);
  return Number.isFinite(read) ? read : fallback;
}
