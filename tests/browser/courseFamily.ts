import type { Course, IntakeSlot } from '../../src/domain/records/course';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../fixtures/smallFamily';

export const TODAY = '2026-03-10';
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

const anna = aMember({ name: 'Anna Kowalska' });
const boris = aMember({ id: 'boris', name: 'Boris', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
const mila = aMember({
  id: 'mila',
  name: 'Mila',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});

function course(id: string, overrides: Partial<Course>): Course {
  return aCourse({
    id,
    startDateIso: '2026-02-18',
    cabinetMedicineId: null,
    schedule: { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00', '20:00'] },
    ...overrides,
  });
}

/** One course of every kind of schedule, of every status and of everybody's. */
const courses = [
  course('daily', { name: 'Ibuprofen', cabinetMedicineId: 'cab_ibuprofen', dailyConsumption: 2 }),
  course('weekdays', {
    name: 'Methotrexate',
    mealRelation: 'AFTER_MEAL',
    schedule: {
      kind: 'DAILY',
      daysOfWeek: [1, 4],
      times: ['08:30', '20:30'],
      slotDoses: { '20:30': 2 },
    },
  }),
  course('days', {
    name: 'Vitamin D3',
    form: 'DROPS',
    doseAmount: 5,
    doseUnit: 'DROP',
    unitsPerIntake: 5,
    schedule: { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00', times: ['09:00', '21:00'] },
  }),
  course('hours', {
    name: 'Amoxicillin',
    form: 'CAPSULE',
    doseUnit: 'CAPSULE',
    schedule: { kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '06:00' },
  }),
  course('cycle', {
    name: 'Levothyroxine with a rather long name of its maker',
    doseAmount: 50,
    doseUnit: 'MCG',
    schedule: {
      kind: 'COURSE',
      takeDays: 21,
      pauseDays: 7,
      repeatCount: null,
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      times: ['07:30'],
      titrationSteps: [
        { doseAmount: 25, durationValue: 14, isCycles: false },
        { doseAmount: 37.5, durationValue: 14, isCycles: false },
      ],
    },
  }),
  course('needed', {
    name: 'Paracetamol',
    schedule: { kind: 'PRN', maxPerDay: 4, minIntervalHours: 4.5, conditionNote: 'Headache' },
  }),
  course('childs', {
    name: 'Cough syrup',
    memberId: 'mila',
    form: 'SYRUP',
    doseUnit: 'SPOON',
    unitsPerIntake: 5,
    cabinetMedicineId: 'cab_syrup',
    dailyConsumption: 10,
  }),
  course('others', { name: 'Ramipril', memberId: 'boris', doseAmount: 2.5, doseUnit: 'MG' }),
  course('paused', { name: 'Iron', status: 'PAUSED', autoResumeDateIso: '2026-03-19' }),
  course('completed', { name: 'Zinc', status: 'COMPLETED' }),
  course('archived', { name: 'Magnesium', status: 'ARCHIVED' }),
];

function slot(medicationId: string, overrides: Partial<IntakeSlot>): IntakeSlot {
  const memberId = courses.find(({ id }) => id === medicationId)?.memberId;
  return aSlot({ medicationId, memberId, dateIso: TODAY, ...overrides });
}

export const courseFamily = aSnapshot({
  lastActiveDateIso: TODAY,
  members: [anna, boris, mila],
  medications: courses,
  cabinetMedicines: [
    aMedicine({ id: 'cab_ibuprofen', name: 'Ibuprofen', remainingUnits: 27 }),
    aMedicine({
      id: 'cab_syrup',
      name: 'Cough syrup',
      form: 'SYRUP',
      defaultDoseUnit: 'ML',
      remainingUnits: 95,
      packSize: 100,
    }),
  ],
  intakeSlots: [
    ...['2026-03-09', '2026-03-08', '2026-03-07'].map((dateIso) =>
      slot('daily', {
        dateIso,
        status: 'TAKEN',
        takenAtIso: '08:10',
        actualDoseAmount: 1,
      }),
    ),
    slot('daily', { dateIso: '2026-03-09', scheduledTimeIso: '20:00', status: 'MISSED' }),
    slot('daily', { status: 'TAKEN', takenAtIso: '08:05', actualDoseAmount: 1 }),
    slot('daily', { scheduledTimeIso: '20:00' }),
    slot('childs', { status: 'DUE' }),
    slot('childs', { scheduledTimeIso: '20:00' }),
    slot('others', { status: 'DUE' }),
    slot('others', { scheduledTimeIso: '20:00' }),
  ],
});
