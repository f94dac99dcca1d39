import { isPlainObject, readRecords } from '@/data/wire/readJson';
import type { CabinetBatch, CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import { changeRecord } from '@/domain/records/change';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { WITHOUT_SCHEDULE } from '@/domain/records/readableCourse';
import {
  DEFAULT_CALENDAR_SETTINGS,
  DEFAULT_REMINDER_SETTINGS,
  type ReminderSettings,
} from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';

/*
 * What every record of a kind has. Screens count on it, and a backup that somebody edited, or that another
 * version wrote, may lack it: a missing field, or one of another type, then gets the value given here.
 */

type Complete<Item> = Omit<
  { [Field in keyof Item as undefined extends Item[Field] ? never : Field]: Item[Field] },
  'id'
>;

const MEMBER: Complete<FamilyMember> = {
  name: '',
  // Nobody could manage a family without one.
  role: 'ORGANIZER',
  hasOwnDevice: true,
  contact: '',
  initials: '',
  isCurrentUser: false,
  isArchived: false,
  avatarBase64: null,
};

const STOCK = { remainingUnits: 0, packSize: 1 };
const LISTED = { inShoppingList: false, replenishedToday: false };

const MEDICINE: Complete<CabinetMedicine> = {
  name: '',
  form: 'TABLET',
  defaultDoseAmount: 1,
  defaultDoseUnit: 'TABLET',
  isArchived: false,
  ...STOCK,
  ...LISTED,
};

const BATCH: Complete<CabinetBatch> = {
  batchNumber: null,
  expiryDateIso: null,
  openedDateIso: null,
  shelfLifeAfterOpeningDays: null,
  ...STOCK,
};

const COURSE: Complete<Course> = {
  memberId: '',
  name: '',
  form: 'TABLET',
  doseAmount: 1,
  doseUnit: 'TABLET',
  unitsPerIntake: 1,
  mealRelation: 'ANYTIME',
  schedule: WITHOUT_SCHEDULE,
  startDateIso: '',
  dailyConsumption: null,
  status: 'ACTIVE',
  cabinetMedicineId: null,
  ...STOCK,
  ...LISTED,
};

const SLOT: Complete<IntakeSlot> = {
  medicationId: '',
  memberId: '',
  dateIso: '',
  scheduledTimeIso: null,
  status: 'UPCOMING',
};

const SHOPPING_ITEM: Complete<ShoppingItem> = {
  name: '',
  form: 'TABLET',
  packSize: 1,
  packCount: 1,
  memberIds: [],
  reason: 'MANUAL',
  isPurchased: false,
  isTransferred: false,
};

const CARE_EVENT: Complete<CareEvent> = {
  type: 'PROCEDURE',
  title: '',
  memberId: '',
  responsibleId: '',
  dateIso: '',
  timeIso: '10:00',
  repeatDays: null,
  status: 'SCHEDULED',
  updatedAtEpochMs: 0,
};

const WEIGHT: Complete<WeightRecord> = {
  memberId: '',
  dateIso: '',
  weightKg: 0,
  note: '',
  updatedAtEpochMs: 0,
};

/** Without a repeated reminder the field is null, which is no fault. */
const REMINDER_SETTINGS: ReminderSettings = { ...DEFAULT_REMINDER_SETTINGS, repeatAfterMinutes: null };

/** Gives the family of a backup with whole records. One that is whole comes back as it is. */
export function completeRestoredFamily(family: AppSnapshot): AppSnapshot {
  return {
    ...family,
    members: family.members.map((member) => completed(member, MEMBER)),
    cabinetMedicines: family.cabinetMedicines.map((medicine) =>
      withWholeLists(completed(medicine, MEDICINE)),
    ),
    medications: family.medications.map((course) => completed(course, COURSE)),
    intakeSlots: family.intakeSlots.map((slot) => completed(slot, SLOT)),
    shoppingItems: family.shoppingItems.map((item) => completed(item, SHOPPING_ITEM)),
    careEvents: family.careEvents.map((event) => completed(event, CARE_EVENT)),
    weightRecords: family.weightRecords.map((weight) => completed(weight, WEIGHT)),
    reminderSettings: completed(family.reminderSettings, REMINDER_SETTINGS),
    calendarSettings: completed(family.calendarSettings, DEFAULT_CALENDAR_SETTINGS),
  };
}

function completed<Item extends object>(record: Item, whole: Partial<Item>): Item {
  const missing: Partial<Item> = {};
  for (const field in whole) {
    if (!isAlike(record[field], whole[field])) missing[field] = whole[field];
  }
  return changeRecord(record, missing);
}

/** Where the complete record holds null, any text or number may stand. */
function isAlike(value: unknown, whole: unknown): boolean {
  if (whole === null) return value === null || typeof value === 'string' || typeof value === 'number';
  return typeof value === typeof whole && value !== null && Array.isArray(value) === Array.isArray(whole);
}

function withWholeLists(medicine: CabinetMedicine): CabinetMedicine {
  const { batches, activeConsumers } = medicine;
  return {
    ...medicine,
    ...(batches !== undefined && {
      batches: readRecords<CabinetBatch>(batches).map((batch) => completed(batch, BATCH)),
    }),
    ...(activeConsumers !== undefined && {
      activeConsumers: Array.isArray(activeConsumers) ? activeConsumers.filter(isPlainObject) : [],
    }),
  };
}
