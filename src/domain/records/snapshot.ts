import type { AppLanguage } from '@/core/languages';
import type { CabinetMedicine, ShoppingItem } from './cabinet';
import type { CareEvent, WeightRecord } from './care';
import type { Course, IntakeSlot } from './course';
import type { MemberNameDisplayMode, ThemeMode } from './enumerations';
import type { FamilyMember } from './member';
import type { CalendarSettings, FamilySettings, ReminderSettings } from './settings';

/** Unlock times (ISO 8601) by account key ("local" when signed out) + "::" + achievement id. */
export type AchievementUnlockMap = Record<string, string>;

/**
 * The whole family state: what the app keeps, shows, saves and synchronises.
 *
 * Records are values. A change copies the old record whole, so that fields this build does not know
 * (from the server, a backup or another version) travel on; lists are replaced, never changed in place,
 * and new records go to the end of their list.
 */
export interface AppSnapshot {
  schemaVersion: number;
  language: AppLanguage;
  themeMode: ThemeMode;
  memberNameDisplayMode: MemberNameDisplayMode;
  lastActiveDateIso: string;
  spaceName: string;
  members: FamilyMember[];
  cabinetMedicines: CabinetMedicine[];
  /** The medication courses. */
  medications: Course[];
  intakeSlots: IntakeSlot[];
  shoppingItems: ShoppingItem[];
  reminderSettings: ReminderSettings;
  careEvents: CareEvent[];
  weightRecords: WeightRecord[];
  calendarSettings: CalendarSettings;
  /** Read it through `resolveFamilySettings`: older snapshots lack it or some of its fields. */
  familySettings?: Partial<FamilySettings>;
  achievementUnlocks?: AchievementUnlockMap;
}

/** The signed-in member's private courses, their slots and private medicines: they synchronise apart. */
export interface PrivateVault {
  ownerMemberId: string;
  medications: Course[];
  intakeSlots: IntakeSlot[];
  cabinetMedicines: CabinetMedicine[];
  updatedAtEpochMs: number;
}
