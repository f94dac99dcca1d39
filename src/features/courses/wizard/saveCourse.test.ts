import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { courseStock } from '@/domain/cabinet/courseStock';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { aCabinetBatch, aMedicine, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { deriveWizardValues } from './deriveValues';
import { createCourseSaver } from './saveCourse';
import { seedWizardForm } from './seedForm';
import type { WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';
import { readWizardParams } from './wizardParams';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-03T07:00:00'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const anna = aMember();
const child = aMember({
  id: 'member_misha',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});
const oleg = aMember({ id: 'member_oleg', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });

async function aWizard(cabinetMedicines = [aMedicine()]) {
  const members = [anna, child, oleg];
  const { store, services, saved } = await createTestStore(aSnapshot({ members, cabinetMedicines }));
  const save = createCourseSaver(store.getState);
  const familyNow = (): WizardFamily => ({
    viewer: anna,
    activeMembers: members,
    cabinetMedicines: store.getState().snapshot.cabinetMedicines,
    defaultCoursePrivacy: 'SHARED',
  });
  const seeded = seedWizardForm(readWizardParams({}), familyNow(), {});
  return {
    store,
    services,
    saved,
    review: (entered: Partial<WizardForm>) =>
      deriveWizardValues({ ...seeded, ...entered }, familyNow(), 'en'),
    finish: (entered: Partial<WizardForm>, draftId = 'draft_none') =>
      save({ ...seeded, ...entered }, familyNow(), draftId),
  };
}

it('adds the course with a new medicine, as private as the course', async () => {
  const { finish, saved } = await aWizard();
  const outcome = await finish({
    name: ' Magne B6 ',
    courseVisibility: 'PRIVATE',
    durationPreset: '30',
    isDurationChosen: true,
    remainingUnits: '2,5',
    packSize: '30',
    cabinetInn: 'magnesium',
  });
  expect(outcome).toEqual({ addedMedicine: true });
  const { snapshot } = await saved();
  const [, medicine] = snapshot!.cabinetMedicines;
  expect(medicine).toMatchObject({
    name: 'Magne B6',
    remainingUnits: 2.5,
    packSize: 30,
    inn: 'magnesium',
    visibility: 'PRIVATE',
    privateOwnerMemberId: 'member_anna',
  });
  expect(snapshot!.medications).toMatchObject([
    {
      name: 'Magne B6',
      cabinetMedicineId: medicine.id,
      visibility: 'PRIVATE',
      startDateIso: '2025-03-03',
      endDateIso: '2025-04-01',
      remainingUnits: 2.5,
      status: 'ACTIVE',
    },
  ]);
  expect(snapshot!.intakeSlots).toHaveLength(16);
});

it('links a medicine of the same name instead of adding another, and reads its strength', async () => {
  const { finish, store } = await aWizard([
    aMedicine({ strengthText: '250 mg', remainingUnits: 12, packSize: 20 }),
  ]);
  const entered = { name: 'paracetamol', doseUnit: 'MG', doseAmount: 500, memberId: child.id } as const;
  expect(await finish({ ...entered, courseVisibility: 'PRIVATE' })).toEqual({ addedMedicine: false });
  const { cabinetMedicines, medications } = store.getState().snapshot;
  expect(cabinetMedicines).toHaveLength(1);
  expect(medications).toMatchObject([
    {
      cabinetMedicineId: 'cab_paracetamol',
      unitsPerIntake: 2,
      remainingUnits: 12,
      packSize: 20,
      visibility: 'SHARED',
    },
  ]);
});

it.each([
  ['scanned, and new', { cabinetStrength: '75 mcg' }, ['50 mcg'], 'Euthyrox 75 mcg'],
  ['scanned, and at home already', { cabinetStrength: '75 mcg' }, ['50 mcg', '75 mcg'], 'Euthyrox 75 mcg'],
  [
    'chosen when it was the only one',
    { cabinetMedicineId: '75 mcg' },
    ['50 mcg', '75 mcg'],
    'Euthyrox 75 mcg',
  ],
  ['only typed, which may mean either', {}, ['50 mcg', '75 mcg'], 'Euthyrox'],
])('says in the course how strong a medicine is that was %s', async (_, entered, strengths, name) => {
  const cards = strengths.map((strengthText) =>
    aMedicine({ id: strengthText, name: 'Euthyrox', strengthText }),
  );
  const { finish, store } = await aWizard(cards);
  await finish({ name: 'Euthyrox', ...entered });
  expect(store.getState().snapshot.medications[0].name).toBe(name);
});

it('reckons in the units of the medicine that is linked by its name, also when none is to be added', async () => {
  const { finish, store } = await aWizard([aMedicine({ strengthText: '250 mg', packSize: 20 })]);
  const entered = { name: 'Paracetamol', doseUnit: 'MG', doseAmount: 500 } as const;
  await finish({ ...entered, autoAddToCabinet: false, packSize: '30' });
  expect(store.getState().snapshot.medications).toMatchObject([
    { cabinetMedicineId: 'cab_paracetamol', unitsPerIntake: 2, packSize: 20 },
  ]);
});

describe('a medicine that is bought again', () => {
  const amoxicillin = { name: 'Amoxicillin', remainingUnits: 0, packSize: 20, strengthText: '500 mg' };
  const bought = { name: 'amoxicillin', remainingUnits: '21', packSize: '21', doseAmount: 1 } as const;

  it.each<[name: string, card: Partial<CabinetMedicine>, entered: Partial<WizardForm>, cabinet: number[]]>([
    ['is used up', {}, {}, [21]],
    ['is used up, and named with its strength', {}, { name: 'Amoxicillin 500 mg' }, [21]],
    ['is used up, and scanned', {}, { cabinetStrength: '0.5 g', cabinetGtin: '0460' }, [21]],
    [
      'has thrown away its last pack',
      { remainingUnits: 4, batches: [aCabinetBatch({ packStatus: 'DISCARDED' })] },
      {},
      [21],
    ],
    ['is counted in whole packs', { packAccountingMode: 'WHOLE_PACKS', batches: [] }, {}, [21]],
    [
      'is counted in whole packs, two of them',
      { packAccountingMode: 'WHOLE_PACKS' },
      { remainingUnits: '42' },
      [42],
    ],
    ['has a tablet left', { remainingUnits: 1 }, {}, [1]],
    ['has expired', { remainingUnits: 4, expiryDateIso: '2025-03-02' }, {}, [4, 21]],
    ['was of another strength', {}, { cabinetStrength: '250 mg' }, [0, 21]],
    [
      'was half as strong a syrup',
      { form: 'SYRUP', defaultDoseUnit: 'ML', strengthText: '100 mg/5 ml' },
      { form: 'SYRUP', doseUnit: 'ML', cabinetStrength: '200 мг/5 мл' },
      [0, 21],
    ],
    [
      'says the strength in another way',
      { form: 'SYRUP', defaultDoseUnit: 'ML', strengthText: '100 mg/5 ml' },
      { form: 'SYRUP', doseUnit: 'ML', cabinetStrength: '20 мг/мл' },
      [21],
    ],
    [
      'was of capsules, and a vitamin',
      { form: 'VITAMINS', defaultDoseUnit: 'CAPSULE' },
      { form: 'VITAMINS' },
      [0, 21],
    ],
    ['was for everyone, and now is for her only', {}, { courseVisibility: 'PRIVATE' }, [0, 21]],
    [
      'was for her only, and its name is typed',
      { visibility: 'PRIVATE', privateOwnerMemberId: anna.id },
      {},
      [21],
    ],
    ['is another member’s own', { exclusiveToOwner: true, ownerMemberIds: [oleg.id] }, {}, [0, 21]],
    ['is not to be added', {}, { autoAddToCabinet: false }, [21]],
  ])('where its card %s', async (_name, card, entered, cabinet) => {
    const { finish, store, review } = await aWizard([aMedicine({ ...amoxicillin, ...card })]);
    const { linkedCabinet } = review({ ...bought, ...entered });
    const promised = linkedCabinet
      ? getEffectiveCabinetRemaining(linkedCabinet)
      : Number(entered.remainingUnits ?? 21);
    await finish({ ...bought, ...entered });

    const { cabinetMedicines, medications } = store.getState().snapshot;
    expect(cabinetMedicines.map(getEffectiveCabinetRemaining)).toEqual(cabinet);
    expect(courseStock(medications[0], cabinetMedicines)?.units).toBe(cabinet.at(-1));
    expect(promised).toBe(cabinet.at(-1));
  });

  it('is added once, however often saving fails', async () => {
    const { finish, store, services } = await aWizard([aMedicine(amoxicillin)]);
    vi.spyOn(services.storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));
    await expect(finish(bought)).rejects.toThrow('disk full');
    await finish(bought);
    expect(store.getState().snapshot.cabinetMedicines).toMatchObject([{ remainingUnits: 21 }]);
  });
});

it('takes a capsule of a vitamin whose dose is what it holds', async () => {
  const { finish, store } = await aWizard([]);
  const vitamin = { name: 'Vitamin D3', form: 'VITAMINS', doseUnit: 'UNIT', doseAmount: 2000 } as const;
  await finish({ ...vitamin, remainingUnits: '60', packSize: '60' });
  await store.getState().markSlotTaken(store.getState().snapshot.intakeSlots[0].id);
  expect(store.getState().snapshot.cabinetMedicines).toMatchObject([{ remainingUnits: 59 }]);
});

it('adds a child’s syrup beside the tablets of its name, and draws on the syrup', async () => {
  const { finish, store } = await aWizard([aMedicine({ remainingUnits: 20 })]);
  const syrup = { name: 'Paracetamol', form: 'SYRUP', doseUnit: 'ML', doseAmount: 7.5 } as const;
  expect(await finish({ ...syrup, memberId: child.id, remainingUnits: '100' })).toEqual({
    addedMedicine: true,
  });
  await store.getState().markSlotTaken(store.getState().snapshot.intakeSlots[0].id);
  expect(store.getState().snapshot.cabinetMedicines).toMatchObject([
    { form: 'TABLET', remainingUnits: 20 },
    { form: 'SYRUP', remainingUnits: 92.5 },
  ]);
});

it('adds nothing twice when saving fails and is tried again', async () => {
  const { finish, store, services, saved } = await aWizard();
  const failing = vi.spyOn(services.storage, 'saveChanges');

  failing.mockRejectedValueOnce(new Error('disk full'));
  await expect(finish({ name: 'Magne' })).rejects.toThrow('disk full');
  failing
    .mockResolvedValueOnce(undefined)
    .mockResolvedValueOnce(undefined)
    .mockRejectedValue(new Error('disk full'));
  await expect(finish({ name: 'Magne B6', remainingUnits: '40' })).rejects.toThrow('disk full');
  expect(store.getState().snapshot.medications).toMatchObject([{ name: 'Magne B6' }]);

  failing.mockRestore();
  expect(await finish({ name: 'Magne B6', doseAmount: 2 })).toEqual({ addedMedicine: true });
  const { snapshot } = await saved();
  expect(snapshot!.cabinetMedicines.map(({ name }) => name)).toEqual(['Paracetamol', 'Magne B6']);
  expect(snapshot!.medications).toMatchObject([{ name: 'Magne B6', doseAmount: 2, remainingUnits: 40 }]);
});

it('deletes the draft last: when that fails the course is not added again', async () => {
  const { finish, store, services } = await aWizard();
  await store.getState().saveCourseDraft('Magne', {}, 'draft_1');
  vi.spyOn(services.storage, 'deleteDraft').mockRejectedValueOnce(new Error('busy'));
  await expect(finish({ name: 'Magne' }, 'draft_1')).rejects.toThrow('busy');
  await finish({ name: 'Magne' }, 'draft_1');
  expect(store.getState().snapshot.medications).toHaveLength(1);
  expect(store.getState().drafts).toEqual([]);
});

it('writes nothing for a member whose courses are his own business', async () => {
  const { finish, store } = await aWizard();
  const before = store.getState().snapshot;
  expect(await finish({ name: 'Magne', memberId: oleg.id })).toBeNull();
  expect(store.getState().snapshot).toBe(before);
  expect(store.getState().toastMessage).toBe("You don't have permission to add a course for this member");
});

it('adds nothing to the family of whoever signs in meanwhile', async () => {
  const { finish, store } = await aWizard();
  const finished = finish({ name: 'Magne' });
  const other = aSnapshot({ spaceName: 'Elsewhere' });
  store.setState({ authMode: 'authenticated', session: aSession(), snapshot: other });
  expect(await finished).toBeNull();
  expect(store.getState().snapshot.medications).toEqual([]);
});
