import type { CareEvent } from '../../src/domain/records/care';
import type { Course, IntakeSlot } from '../../src/domain/records/course';
import { aCabinetBatch, aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../fixtures/smallFamily';

export const TODAY = '2026-03-10';

const other = { isCurrentUser: false };
const dependent = { ...other, hasOwnDevice: false };
const members = [
  aMember({ name: 'Александра Константинова' }),
  aMember({ id: 'husband', name: 'Нурсултан Абдрахманов', role: 'MEMBER_WITH_DEVICE', ...other }),
  aMember({ id: 'child', name: 'Аружан', role: 'CHILD_NO_DEVICE', allergies: ['Пенициллин'], ...dependent }),
  aMember({ id: 'granny', name: 'Валентина Петровна', role: 'ADULT_NO_DEVICE', ...dependent }),
  aMember({
    id: 'pet',
    name: 'Бармалей',
    role: 'PET_NO_DEVICE',
    petMeta: { species: 'Кошка', breed: 'Британская', targetWeightMinKg: 4, targetWeightMaxKg: 5.5 },
    ...dependent,
  }),
];

const course = (id: string, name: string, overrides: Partial<Course> = {}) =>
  aCourse({ id, name, startDateIso: '2026-03-01', cabinetMedicineId: null, ...overrides });

const medications = [
  course('own', 'Левотироксин натрия', { cabinetMedicineId: 'low', mealRelation: 'BEFORE_MEAL' }),
  course('childs', 'Амоксициллин', { memberId: 'child', endDateIso: '2026-03-20', form: 'CAPSULE' }),
  course('grannys', 'Кардиомагнил', { memberId: 'granny', cabinetMedicineId: 'expiring' }),
  course('husbands', 'Аторвастатин', { memberId: 'husband' }),
  course('pets', 'Мильбемакс', { memberId: 'pet' }),
  course('needed', 'Парацетамол', {
    memberId: 'granny',
    schedule: { kind: 'PRN', maxPerDay: 4, minIntervalHours: 4 },
  }),
  course('paused', 'Ибупрофен', { status: 'PAUSED', autoResumeDateIso: '2026-03-19' }),
];

function slot(medicationId: string, overrides: Partial<IntakeSlot> = {}): IntakeSlot {
  const memberId = medications.find(({ id }) => id === medicationId)?.memberId;
  return aSlot({ medicationId, memberId, dateIso: TODAY, ...overrides });
}

const careEvent = (id: string, overrides: Partial<CareEvent>): CareEvent => ({
  id,
  type: 'VACCINATION',
  title: 'Ревакцинация от бешенства',
  memberId: 'pet',
  responsibleId: 'member_anna',
  dateIso: TODAY,
  timeIso: '15:00',
  repeatDays: 365,
  status: 'SCHEDULED',
  updatedAtEpochMs: 1,
  ...overrides,
});

/** A family whose names are as long as ordinary names get, with something in every list. */
export const wordyFamily = aSnapshot({
  language: 'KK',
  lastActiveDateIso: TODAY,
  spaceName: 'Семья Константиновых',
  members,
  medications,
  cabinetMedicines: [
    aMedicine({ id: 'low', name: 'Левотироксин натрия', remainingUnits: 2 }),
    aMedicine({
      id: 'expiring',
      name: 'Кардиомагнил',
      storageCondition: 'FRIDGE_2_8',
      batches: [
        aCabinetBatch({ expiryDateIso: '2026-03-25', batchNumber: 'A1234' }),
        aCabinetBatch({ id: 'batch_2', expiryDateIso: '2027-09-01', remainingUnits: 20 }),
      ],
    }),
  ],
  intakeSlots: [
    slot('own', { dateIso: '2026-03-09', status: 'MISSED' }),
    slot('grannys', { dateIso: '2026-03-09', status: 'TAKEN', takenAtIso: '08:40' }),
    slot('own', { status: 'TAKEN', takenAtIso: '07:05' }),
    slot('childs', { status: 'DUE' }),
    slot('grannys', { status: 'SNOOZED', oneTimeOverrideTimeIso: '09:30' }),
    slot('husbands'),
    slot('pets', { status: 'MISSED' }),
    slot('needed', { scheduledTimeIso: null, status: 'TAKEN', takenAtIso: '06:00' }),
  ],
  shoppingItems: [
    {
      id: 'item',
      name: 'Левотироксин натрия',
      form: 'TABLET',
      packSize: 100,
      packCount: 2,
      memberIds: ['member_anna', 'granny'],
      reason: 'RUNNING_LOW',
      isPurchased: false,
      isTransferred: false,
    },
  ],
  careEvents: [
    careEvent('shot', {}),
    careEvent('visit', { type: 'DOCTOR_VISIT', title: 'Эндокринолог', memberId: 'granny', status: 'DONE' }),
  ],
  weightRecords: ['2026-01-10', '2026-02-10', '2026-03-09'].map((dateIso, index) => ({
    id: dateIso,
    memberId: 'pet',
    dateIso,
    weightKg: 4.5 + index / 4,
    note: '',
    updatedAtEpochMs: 1,
  })),
});
