import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { courseStock } from '@/domain/cabinet/courseStock';
import { backfillCourseCabinetLinks } from '@/domain/cabinet/links';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, DailySchedule } from '@/domain/records/course';
import { aCourse, aMedicine, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T10:00`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const slot = aSlot();
const drops = aCourse({ form: 'DROPS', doseUnit: 'DROP', doseAmount: 10, unitsPerIntake: 10 });
const bottle = aMedicine({ form: 'DROPS', defaultDoseUnit: 'ML', remainingUnits: 20, packSize: 20 });

async function aFamily(course: Course, cabinetMedicines: CabinetMedicine[]) {
  const { store } = await createTestStore(
    aSnapshot({ medications: [course], cabinetMedicines, intakeSlots: [slot] }),
  );
  const stock = () => {
    const { medications, cabinetMedicines: medicines } = store.getState().snapshot;
    return courseStock(medications[0], medicines);
  };
  return { ...store.getState(), store, stock };
}

it('leaves a syrup without a card alone when tablets of its name come into the cabinet', async () => {
  const syrup = aCourse({
    form: 'SYRUP',
    doseUnit: 'SPOON',
    unitsPerIntake: 5,
    remainingUnits: 100,
    cabinetMedicineId: null,
  });
  const { store, stock, upsertCabinetMedicine, markSlotTaken } = await aFamily(syrup, []);
  await upsertCabinetMedicine(aMedicine());
  await markSlotTaken(slot.id);

  const { medications, cabinetMedicines } = store.getState().snapshot;
  expect(stock()).toEqual({ units: 95, unit: 'ML' });
  expect(cabinetMedicines[0].remainingUnits).toBe(30);
  expect(cabinetMedicines[0].activeConsumers ?? []).toEqual([]);
  expect(backfillCourseCabinetLinks(medications, cabinetMedicines).linkedCourseIds).toEqual([]);
});

it.each([
  ['capsules, without any tablets', [], { units: 29, unit: 'CAPSULE' }],
  ['the tablets that are there', [aMedicine({ remainingUnits: 20 })], { units: 19, unit: 'TABLET' }],
])('when capsules come into the cabinet, the first set-up draws on %s', async (_, cards, left) => {
  const family = await aFamily(aCourse({ cabinetMedicineId: null }), cards);
  const capsules = aMedicine({ id: 'capsules', form: 'CAPSULE', defaultDoseUnit: 'CAPSULE' });
  await family.upsertCabinetMedicine(capsules);
  await family.markSlotTaken(slot.id);
  expect(family.stock()).toEqual(left);
});

it('leaves tablets that somebody has entered alone when capsules of their name come into the cabinet', async () => {
  const tablets = aCourse({ cabinetMedicineId: null, visibility: 'SHARED' });
  const { store, upsertCabinetMedicine } = await aFamily(tablets, []);
  await upsertCabinetMedicine(aMedicine({ form: 'CAPSULE', defaultDoseUnit: 'CAPSULE' }));
  expect(store.getState().snapshot.medications).toEqual([tablets]);
});

it('draws drops as millilitres from a bottle that came after the course, and gives them back so', async () => {
  const family = await aFamily({ ...drops, cabinetMedicineId: null }, []);
  await family.upsertCabinetMedicine(bottle);
  await family.markSlotTaken(slot.id);
  expect(family.stock()).toEqual({ units: 19.5, unit: 'ML' });
  expect(family.store.getState().snapshot.cabinetMedicines[0].activeConsumers).toMatchObject([
    { dailyConsumption: 0.5 },
  ]);
  await family.undoSlotTaken(slot.id);
  expect(family.stock()?.units).toBe(20);
});

it.each<[name: string, course: Partial<Course>, left: number]>([
  [
    'of that time of day',
    { schedule: { kind: 'DAILY', daysOfWeek: [1], times: ['08:00'], slotDoses: { '08:00': 2 } } },
    19.9,
  ],
  [
    'of a change whose day has come',
    {
      pendingUpdate: {
        effectiveDateIso: FIRST_DAY,
        doseAmount: 20,
        unitsPerIntake: 20,
        schedule: drops.schedule,
        startDateIso: FIRST_DAY,
      },
    },
    19,
  ],
])('converts the dose %s', async (_name, course, left) => {
  const { stock, markSlotTaken } = await aFamily({ ...drops, ...course }, [bottle]);
  await markSlotTaken(slot.id);
  expect(stock()?.units).toBe(left);
});

it('follows a bottle that is counted in drops from now on', async () => {
  const { stock, upsertCabinetMedicine, markSlotTaken } = await aFamily({ ...drops, unitsPerIntake: 0.5 }, [
    bottle,
  ]);
  await upsertCabinetMedicine({ ...bottle, defaultDoseUnit: 'DROP', remainingUnits: 400 });
  await markSlotTaken(slot.id);
  expect(stock()).toEqual({ units: 390, unit: 'DROP' });
});

it('goes on in the course’s own unit when the bottle’s card is deleted', async () => {
  const course = { ...drops, unitsPerIntake: 0.5, remainingUnits: 20 };
  const { stock, deleteCabinetMedicine, markSlotTaken } = await aFamily(course, [bottle]);
  await deleteCabinetMedicine(bottle.id);
  await markSlotTaken(slot.id);
  expect(stock()).toEqual({ units: 390, unit: 'DROP' });
});

const warfarin = aCourse({ doseUnit: 'MG', doseAmount: 5 });
const { schedule } = warfarin;
/** Its one stage is in force. */
const taperedTo = (doseAmount: number): DailySchedule => ({
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times: ['08:00'],
  titrationSteps: [{ doseAmount, durationValue: 7, isCycles: false }],
});

it.each<
  [name: string, course: Partial<Course>, former: string, corrected: Partial<CabinetMedicine>, left: number]
>([
  ['of half the strength', {}, '5 mg', { strengthText: '2.5 mg' }, 28],
  ['of twice the strength', {}, '5 mg', { strengthText: '10 mg' }, 29.5],
  ['in micrograms', {}, '5 mg', { strengthText: '2500 мкг' }, 28],
  ['with the strength in its name', {}, '', { name: 'Warfarin 2.5 mg' }, 28],
  ['whose strength nobody can read', {}, '5 mg', { strengthText: 'mite' }, 29],
  ['whose strength is a slip', {}, '5 mg', { strengthText: '2500 mg' }, 29],
  [
    'that takes its doses by the piece',
    { doseUnit: 'TABLET', doseAmount: 1 },
    '5 mg',
    { strengthText: '2.5 mg' },
    29,
  ],
  [
    'with a dose of that time',
    { schedule: { kind: 'DAILY', daysOfWeek: [1], times: ['08:00'], slotDoses: { '08:00': 7.5 } } },
    '5 mg',
    { strengthText: '2.5 mg' },
    27,
  ],
  [
    'with a planned dose that is due',
    { pendingUpdate: { effectiveDateIso: FIRST_DAY, doseAmount: 10, unitsPerIntake: 2, schedule } },
    '5 mg',
    { strengthText: '2.5 mg' },
    26,
  ],
  [
    'of which the first dose would be too many',
    { doseAmount: 40, schedule: taperedTo(3) },
    '5 mg',
    { strengthText: '1 mg' },
    27,
  ],
  [
    'of which the first dose is no whole number',
    { doseAmount: 10, schedule: taperedTo(15) },
    '5 mg',
    { strengthText: '15 mg' },
    29,
  ],
  ['of two substances', { doseAmount: 625 }, '', { strengthText: '500 mg + 125 mg' }, 29],
])(
  'draws the pieces that the dose is of a medicine %s',
  async (_name, course, strengthText, corrected, left) => {
    const medicine = aMedicine({ strengthText });
    const family = await aFamily({ ...warfarin, ...course }, [medicine]);
    await family.upsertCabinetMedicine({ ...medicine, ...corrected });
    await family.markSlotTaken(slot.id);
    expect(family.stock()).toEqual({ units: left, unit: 'TABLET' });
  },
);

it.each<[name: string, doseAmount: number, stock: Partial<CabinetMedicine>, left: number]>([
  ['2000 units are what one piece holds', 2000, {}, 59],
  ['also where capsules are counted', 400, { form: 'CAPSULE', defaultDoseUnit: 'CAPSULE' }, 59],
  ['4000 units are two pieces of 2000', 4000, { name: 'D3 2000 IU' }, 58],
  ['2 units are two pieces', 2, {}, 58],
  [
    'a stock that was entered in units goes on being one',
    2000,
    { remainingUnits: 120_000, packSize: 120_000 },
    118_000,
  ],
  ['also where only what is left was', 2000, { remainingUnits: 120_000 }, 118_000],
  ['also that of a few weekly ones', 10_000, { remainingUnits: 80_000, packSize: 80_000 }, 70_000],
])('of a vitamin, %s', async (_name, doseAmount, stocked, left) => {
  const vitamin = { form: 'VITAMINS', defaultDoseUnit: 'UNIT', remainingUnits: 60, packSize: 60 } as const;
  expect(await leftAfterDose('VITAMINS', doseAmount, { ...vitamin, ...stocked })).toBe(left);
});

it.each<[name: string, doseAmount: number, stock: Partial<CabinetMedicine>, left: number]>([
  ['one of ten syringes of a blood thinner', 4000, {}, 9],
  ['two syringes that are half as strong', 8000, { strengthText: '4 000 анти-Ха МЕ/0,4 мл' }, 8],
  ['one syringe whose strength is given by weight', 4000, { strengthText: '40 mg/0.4 ml' }, 9],
  ['the units of syringes that were entered so', 4000, { remainingUnits: 40_000 }, 36_000],
  ['insulin by the unit, though its pack was left at ten', 24, { remainingUnits: 310 }, 286],
  ['insulin by the unit from pens of a strength', 24, { remainingUnits: 310, strengthText: '100 ЕД' }, 286],
  ['insulin by the unit from pens entered as five', 24, { remainingUnits: 5, packSize: 5 }, 0],
])('injects %s', async (_name, doseAmount, stocked, left) => {
  const syringes = { form: 'INJECTION', defaultDoseUnit: 'UNIT', remainingUnits: 10, packSize: 10 } as const;
  expect(await leftAfterDose('INJECTION', doseAmount, { ...syringes, ...stocked })).toBe(left);
});

/** The course counts each unit, as those of older versions do. */
async function leftAfterDose(form: Course['form'], doseAmount: number, stocked: Partial<CabinetMedicine>) {
  const course = aCourse({ form, doseUnit: 'UNIT', doseAmount, unitsPerIntake: doseAmount });
  const { stock, markSlotTaken } = await aFamily(course, [aMedicine(stocked)]);
  await markSlotTaken(slot.id);
  return stock()?.units;
}
