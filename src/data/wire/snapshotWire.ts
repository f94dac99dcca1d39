/*
 * Translates the shared snapshot and the private vault to and from the documents that travel.
 * Encoding names each top-level field, stamps the current version and adds the schedule text to
 * courses. Decoding accepts any value: it first decides whether there is a family or a vault at
 * all, then fills gaps with defaults and drops list elements without a usable id. The fields
 * inside the remaining records are not checked, apart from a course's schedule.
 */
import { todayIso } from '@/core/dates';
import { normalizeToAppLanguage } from '@/core/languages';
import { tCore } from '@/core/texts';
import type { MemberNameDisplayMode, ThemeMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import {
  DEFAULT_CALENDAR_SETTINGS,
  DEFAULT_REMINDER_SETTINGS,
  type FamilySettings,
  resolveFamilySettings,
} from '@/domain/records/settings';
import type { AchievementUnlockMap, AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { medicationToWireObj, type WireCourse, wireObjToMedication } from './courseWire';
import { isPlainObject, readFields, readNumber, readRecords, readText } from './readJson';

/** Version of the two documents. There is no step from one to the next: defaults make an older one whole. */
export const WIRE_SCHEMA_VERSION = 3;

/** What a document without a version is taken for. */
const UNMARKED_SCHEMA_VERSION = 2;

/** The family's shared state as it travels, and the local backup. */
export interface SnapshotDocument extends Omit<AppSnapshot, 'medications'> {
  medications: WireCourse[];
  /**
   * Required here: the encoder fills in the family settings and the unlocks when the snapshot has
   * none.
   */
  familySettings: FamilySettings;
  achievementUnlocks: AchievementUnlockMap;
}

/**
 * The version is written but not read back: decoding a vault neither looks at it nor returns it.
 */
export interface PrivateVaultDocument extends Omit<PrivateVault, 'medications'> {
  schemaVersion: number;
  medications: WireCourse[];
}

/** Only the fields named here travel; the records in the lists travel whole. */
export function encodeSnapshotForWire(snapshot: AppSnapshot): SnapshotDocument {
  // Apart from the courses, the lists are the snapshot's own arrays and not copies, so the
  // document must not be changed in place. A schedule text left on a course by earlier decoding is
  // replaced by one made from its current schedule.
  return {
    schemaVersion: WIRE_SCHEMA_VERSION,
    language: snapshot.language,
    themeMode: snapshot.themeMode,
    memberNameDisplayMode: snapshot.memberNameDisplayMode,
    lastActiveDateIso: snapshot.lastActiveDateIso,
    spaceName: snapshot.spaceName,
    members: snapshot.members,
    cabinetMedicines: snapshot.cabinetMedicines,
    medications: snapshot.medications.map(medicationToWireObj),
    intakeSlots: snapshot.intakeSlots,
    shoppingItems: snapshot.shoppingItems,
    reminderSettings: snapshot.reminderSettings,
    careEvents: snapshot.careEvents,
    weightRecords: snapshot.weightRecords,
    calendarSettings: snapshot.calendarSettings,
    familySettings: resolveFamilySettings(snapshot.familySettings),
    achievementUnlocks: snapshot.achievementUnlocks ?? {},
  };
}

/** Gives null for anything that is not a family: it has at least one member. */
export function decodeSnapshotFromWire(document: unknown): AppSnapshot | null {
  if (!isPlainObject(document)) return null;
  const members = readRecords<FamilyMember>(document.members);
  // Counted after elements without an id are dropped: a members list of [null] gives null here.
  if (members.length === 0) return null;
  // The version is kept as received and not raised to the current one. In the settings the
  // defaults are spread first, so a received field wins: { advanceMinutes: 5 } changes that one
  // value and keeps the other defaults. Family settings go through their own resolver instead.
  return {
    schemaVersion: readNumber(document.schemaVersion, UNMARKED_SCHEMA_VERSION),
    // Not the app's default language: documents without one are older than the other languages.
    language: normalizeToAppLanguage(document.language) ?? 'RU',
    themeMode: readOneOf<ThemeMode>(document.themeMode, ['LIGHT', 'DARK'], 'SYSTEM'),
    memberNameDisplayMode: readOneOf<MemberNameDisplayMode>(
      document.memberNameDisplayMode,
      ['FIRST_NAME', 'INITIALS', 'AVATAR_ONLY'],
      'FULL',
    ),
    lastActiveDateIso: readText(document.lastActiveDateIso, todayIso()),
    spaceName: readText(document.spaceName, tCore('defaults.family')),
    members,
    cabinetMedicines: readRecords(document.cabinetMedicines),
    medications: readRecords<WireCourse>(document.medications).map(wireObjToMedication),
    intakeSlots: readRecords(document.intakeSlots),
    shoppingItems: readRecords(document.shoppingItems),
    reminderSettings: { ...DEFAULT_REMINDER_SETTINGS, ...readFields(document.reminderSettings) },
    careEvents: readRecords(document.careEvents),
    weightRecords: readRecords(document.weightRecords),
    calendarSettings: { ...DEFAULT_CALENDAR_SETTINGS, ...readFields(document.calendarSettings) },
    familySettings: resolveFamilySettings(readFields(document.familySettings)),
    achievementUnlocks: isPlainObject<AchievementUnlockMap>(document.achievementUnlocks)
      ? document.achievementUnlocks
      : {},
  };
}

export function encodePrivateVaultForWire(vault: PrivateVault): PrivateVaultDocument {
  // A new field of the vault has to be named here and in the decoder, or it is lost on the way.
  return {
    schemaVersion: WIRE_SCHEMA_VERSION,
    ownerMemberId: vault.ownerMemberId,
    medications: vault.medications.map(medicationToWireObj),
    intakeSlots: vault.intakeSlots,
    cabinetMedicines: vault.cabinetMedicines,
    updatedAtEpochMs: vault.updatedAtEpochMs,
  };
}

/** Gives null for a vault that holds nothing and belongs to nobody. */
export function decodePrivateVaultFromWire(document: unknown): PrivateVault | null {
  if (!isPlainObject(document)) return null;
  // A vault without a readable time of change gets the current time, so decoding the same document
  // twice can give different values.
  const vault: PrivateVault = {
    ownerMemberId: readText(document.ownerMemberId, ''),
    medications: readRecords<WireCourse>(document.medications).map(wireObjToMedication),
    intakeSlots: readRecords(document.intakeSlots),
    cabinetMedicines: readRecords(document.cabinetMedicines),
    updatedAtEpochMs: readNumber(document.updatedAtEpochMs, Date.now()),
  };
  // The decoded lists are counted, not the received ones, so elements that were dropped do not
  // make a vault.
  const isEmpty = vault.medications.length + vault.intakeSlots.length + vault.cabinetMedicines.length === 0;
  // An owner alone is enough for a vault, and so is a single record without an owner.
  return isEmpty && !vault.ownerMemberId ? null : vault;
}

/**
 * Narrows a received value to one of the known choices. The comparison is exact, with no change of
 * case or type: "DARK" is found, "dark" gives the fallback. The fallback need not be among the
 * choices, since a value equal to it ends there anyway.
 */
function readOneOf<Choice extends string>(
  value: unknown,
  choices: readonly Choice[],
  fallback: Choice,
): Choice {
  return choices.find((choice) => choice === value) ?? fallback;
}
