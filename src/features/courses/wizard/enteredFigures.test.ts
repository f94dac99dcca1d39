import { beforeEach, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { getUnitDoseConfigForForm } from '@/domain/intakes/doseRules';
import { aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import { courseFromForm, medicineFromForm } from './courseFromForm';
import { deriveWizardValues } from './deriveValues';
import { readDraftForm } from './draftPayload';
import {
  withDose,
  withDoseUnit,
  withDuration,
  withMedicationForm,
  withScheduleMode,
  withTitration,
} from './formChanges';
import { withMedicine } from './medicineChoice';
import { seedWizardForm, withScan } from './seedForm';
import { checkStep, findFault, findFaultOnTheWay } from './stepChecks';
import { newStage, withStageDose } from './titrationStages';
import type { WizardFamily } from './wizardFamily';
import type { DurationPreset, StepKey, WizardForm, WizardStage } from './wizardForm';
import { readWizardParams } from './wizardParams';
import { listWizardSteps, skipStep } from './wizardSteps';

const family: WizardFamily = {
  viewer: aMember(),
  activeMembers: [aMember()],
  cabinetMedicines: [],
  defaultCoursePrivacy: 'SHARED',
};
const resumed = (draft: Partial<WizardForm>) =>
  seedWizardForm(readWizardParams({}), family, readDraftForm(JSON.stringify(draft)));
const formOf = (values: Partial<WizardForm> = {}) =>
  resumed({ name: 'Pill', startDateIso: '2025-03-01', ...values });
const inMg = (dose: number) => withDose(withDoseUnit(formOf(), 'MG'), dose, String(dose));
const inStages = (...doseTexts: string[]) => ({
  titrationEnabled: true,
  titrationSteps: doseTexts.map((doseText) => ({
    doseText,
    doseAmount: Number(doseText),
    durationValue: 7,
    isCycles: false,
    isDoseChosen: true,
  })),
});
const stagesOf = ({ titrationSteps }: WizardForm) => titrationSteps.map(({ doseAmount }) => doseAmount);

beforeEach(() => void syncI18nLocale('en'));

it.each<[step: StepKey, values: Partial<WizardForm>, fault: string]>([
  ['dose', { doseUnit: 'MG', doseText: '0.25' }, 'from 0.5 to 5000 mg. 0.25 mg is 250 mcg'],
  ['dose', { form: 'DROPS', doseUnit: 'UNIT', doseAmount: 5000, doseText: '50000' }, 'from 1 to 10000'],
  ['dose', { doseText: '' }, 'Enter a dose'],
  ['titration', { ...inStages('40', '0.25'), doseUnit: 'MG' }, '0.25 mg is 250 mcg'],
  ['schedule', { scheduleMode: 'EVERY_N_HOURS', intervalHours: '72' }, 'choose "Every N days"'],
  ['schedule', { scheduleMode: 'EVERY_N_DAYS', intervalDays: '2.5' }, 'whole number'],
  ['schedule', { scheduleMode: 'PRN', prnMinHours: '48' }, 'from 0.5 to 24'],
  ['schedule', { scheduleMode: 'PRN', prnMaxPerDay: '0' }, 'from 1 to 24'],
  ['cycle', { scheduleMode: 'COURSE', pauseDays: '0' }, 'whole number from 1'],
  ['cycle', { scheduleMode: 'COURSE', takeDays: '' }, 'whole number from 1'],
  ['stock', { remainingUnits: '2x14' }, '0 or more'],
  ['stock', { packSize: '0' }, '1 or more'],
])('the step "%s" holds Next, the chips and Create, also in a draft: %j', (stepKey, values, fault) => {
  const form = formOf(values);
  const refusal = { error: expect.stringContaining(fault), form: { stepKey } };
  expect(checkStep(stepKey, form)).toContain(fault);
  expect(findFaultOnTheWay({ ...form, stepKey }, 'who')).toMatchObject(refusal);
  expect(findFaultOnTheWay({ ...form, stepKey: 'who' }, 'review')).toMatchObject(refusal);
  expect(findFaultOnTheWay({ ...form, stepKey: 'who' }, stepKey)).toBeNull();
  expect(findFault({ ...form, stepKey: 'review' })).toMatchObject(refusal);
});

it('does not ask for figures that the course does not use', () => {
  const unused = { intervalHours: '72', pauseDays: '0', customDurationDays: '', packSize: '' };
  expect(findFault(formOf({ ...unused, cabinetMedicineId: 'cab' }))).toBeNull();
  const noDays = formOf({ durationPreset: 'custom', customDurationDays: '' });
  expect([noDays, withScheduleMode(noDays, 'PRN')].map((form) => findFault(form) === null)).toEqual([
    false,
    true,
  ]);
});

it('takes a typed dose into another unit exactly, or says that it is none there', () => {
  const digoxin = withDoseUnit(withDose(inMg(100), 100, '0.25'), 'MCG');
  expect(courseFromForm(digoxin, family, undefined)).toMatchObject({ doseAmount: 250, doseUnit: 'MCG' });
  expect(checkStep('dose', withDoseUnit(digoxin, 'MG'))).toContain('0.25 mg is 250 mcg');
  expect(withDoseUnit(withDose(digoxin, 600, '600'), 'MG').doseAmount).toBe(0.6);
  expect(withDoseUnit(withDose(digoxin, 200, null), 'MG').doseText).toBe('0.2');
  // The number first, and then its unit.
  expect(withDoseUnit(withDose(formOf(), 4, '40'), 'MG').doseAmount).toBe(40);
});

it('keeps the dose when the chosen form is pressed again', () => {
  const form = inMg(40);
  expect(withMedicationForm(form, 'TABLET')).toBe(form);
});

it('lets the stages start from the entered dose, but for those that the user has set', () => {
  const titrated = withTitration(inMg(40), true);
  expect(stagesOf(titrated)).toEqual([40, 65]);
  expect(stagesOf(withDose(titrated, 2.5, '2.5'))).toEqual([2.5, 2.5]);

  const [first, second] = titrated.titrationSteps;
  const set = { ...titrated, titrationSteps: [first, { ...second, doseAmount: 3, isDoseChosen: true }] };
  expect(stagesOf(withDose(resumed(set), 4, '4'))).toEqual([4, 3]);
  expect(stagesOf(withDoseUnit(withDose(set, 4, '4'), 'MCG'))).toEqual([4000, 3000]);
  expect(stagesOf(withMedicine(formOf(), aMedicine({ defaultDoseAmount: 2 }), family))).toEqual([2, 2.25]);
});

it('lets a stage that nobody has set follow the dose that was entered for the one before it', () => {
  const config = getUnitDoseConfigForForm('TABLET', 'MG');
  const dosesAfter = (stages: WizardStage[], doseAmount: number) =>
    withStageDose(stages, 0, { doseAmount, doseText: null }, config).map((stage) => stage.doseAmount);
  expect(dosesAfter([100, 125].map(newStage), 5)).toEqual([5, 5]);
  // The second was deleted, and the first corrected then.
  expect(dosesAfter([100, 150].map(newStage), 2.5)).toEqual([2.5, 2.5]);
});

it('keeps the doses that were typed for the stages, whatever unit is chosen in between', () => {
  const taper = { ...withDose(formOf(), 20, '20'), ...inStages('20', '10', '2.5') };
  const inMg = withDoseUnit(taper, 'MG');
  expect(stagesOf(inMg)).toEqual([20, 10, 2.5]);
  const inMcg = withDoseUnit(inMg, 'MCG');
  expect(checkStep('titration', inMcg)).toContain('from 5 to 5000 mcg');
  expect(stagesOf(withDoseUnit(inMcg, 'MG'))).toEqual([20, 10, 2.5]);
});

it('does not make 16 tablets of the 16 mg that were typed for a stage', () => {
  const inTablets = withDose(withDoseUnit({ ...inMg(16), ...inStages('16', '8', '4') }, 'TABLET'), 4, '4');
  const refusal = { error: expect.stringContaining('tab.'), form: { stepKey: 'titration' } };
  expect(findFaultOnTheWay({ ...inTablets, stepKey: 'dose' }, 'review')).toMatchObject(refusal);
  expect(stagesOf(withDoseUnit(inTablets, 'MG'))).toEqual([16, 8, 4]);
});

it('offers the dose of the last stage for the next course', () => {
  const [first, second] = formOf().titrationSteps;
  const loaded = { ...inMg(300), titrationSteps: [first, { ...second, doseAmount: 75, isDoseChosen: true }] };
  const doses = [loaded, withTitration(loaded, true)].map((form) => medicineFromForm(form, family));
  expect(doses.map(({ defaultDoseAmount }) => defaultDoseAmount)).toEqual([300, 75]);
});

it('counts what a course needs by the dose of each stage', () => {
  const stage = { durationValue: 7, isCycles: false, isDoseChosen: true };
  const titrationSteps = [25, 50, 100, 200].map((doseAmount) => ({ ...stage, doseAmount }));
  const entered = { cabinetStrength: '25 mg', timesText: '08:00', titrationEnabled: true, titrationSteps };
  const lamotrigine = withDuration({ ...inMg(25), ...entered }, '30');
  expect(deriveWizardValues(lamotrigine, family, 'en').estimatedCourseUnits).toBe(7 + 14 + 28 + 9 * 8);

  // Its own dose was left as the wizard offers it, which would be 25 tablets.
  const taper = { ...inMg(100), ...inStages('32', '16', '8'), cabinetStrength: '4 mg', timesText: '08:00' };
  expect(deriveWizardValues(taper, family, 'en').estimatedCourseUnits).toBe(7 * (8 + 4 + 2));
  expect(courseFromForm(taper, family, undefined)).toMatchObject({ doseAmount: 32, unitsPerIntake: 8 });

  const cycles = { scheduleMode: 'COURSE', takeDays: '5', pauseDays: '2', repeatCount: 4 } as const;
  const weeks = [1, 2].map((doseAmount) => ({ ...stage, doseAmount, durationValue: 14 }));
  const inCycles = { ...withTitration(formOf(cycles), true), titrationSteps: weeks, timesText: '08:00' };
  expect(deriveWizardValues(inCycles, family, 'en').estimatedCourseUnits).toBe(10 + 20);
});

it.each<
  [course: string, stages: [dose: number, days: number][], chosen: DurationPreset | null, days: number | null]
>([
  [
    'a taper of five weeks',
    [
      [30, 14],
      [20, 14],
      [10, 7],
    ],
    null,
    35,
  ],
  [
    'a taper of a week',
    [
      [40, 4],
      [20, 3],
    ],
    null,
    7,
  ],
  [
    'a dose that rises, and falls again',
    [
      [25, 7],
      [50, 7],
      [25, 7],
    ],
    null,
    21,
  ],
  [
    'a dose that rises in two weeks, and is to stay',
    [
      [25, 7],
      [50, 7],
    ],
    null,
    null,
  ],
  [
    'a dose that rises for six weeks',
    [
      [25, 14],
      [50, 14],
      [100, 14],
    ],
    null,
    null,
  ],
  [
    'a loading dose, for which "Ongoing" was pressed',
    [
      [300, 1],
      [75, 7],
    ],
    'forever',
    null,
  ],
  [
    'a taper in the length that was chosen',
    [
      [30, 14],
      [20, 14],
      [10, 7],
    ],
    '30',
    30,
  ],
])('%s lasts as long as is ordered', (_course, stages, chosen, days) => {
  const titrationSteps = stages.map(([doseAmount, durationValue]) => ({
    doseAmount,
    durationValue,
    isCycles: false,
    isDoseChosen: true,
  }));
  const form = { ...withTitration(inMg(stages[0][0]), true), titrationSteps };
  const { durationPreset, effectiveDurationDays } = deriveWizardValues(
    chosen ? withDuration(form, chosen) : form,
    family,
    'en',
  );
  expect(effectiveDurationDays).toBe(days);
  expect(durationPreset).toBe(days === null ? 'forever' : chosen);
});

it('ends a taper also where its tablets are counted in whole packs', () => {
  const packs = aMedicine({ packAccountingMode: 'WHOLE_PACKS', defaultDoseAmount: 2 });
  const linked = withTitration(withMedicine(formOf(), packs, family), true);
  const [first, second] = linked.titrationSteps;
  const taper = { ...linked, titrationSteps: [first, { ...second, doseAmount: 1, isDoseChosen: true }] };
  expect([linked, taper].map((form) => courseFromForm(form, family, packs).endDateIso)).toEqual([
    null,
    '2025-03-14',
  ]);
});

it('counts the syringes of a blood thinner, not their units', () => {
  const syringes = withMedicationForm(formOf({ timesText: '20:00' }), 'INJECTION');
  const heparin = withDuration(withDose(withDoseUnit(syringes, 'UNIT'), 4000, '4000'), '10');
  expect(deriveWizardValues(heparin, family, 'en').estimatedCourseUnits).toBe(10);
  expect(courseFromForm(heparin, family, undefined).unitsPerIntake).toBe(1);
});

it.each<[name: string, enter: (form: WizardForm) => WizardForm, end: string | null]>([
  ['none was chosen', (form) => withScheduleMode(form, 'COURSE'), null],
  ['a month was chosen before', (form) => withScheduleMode(withDuration(form, '30'), 'COURSE'), '2025-03-30'],
  ['it was chosen afterwards', (form) => withDuration(withScheduleMode(form, 'COURSE'), '90'), '2025-05-29'],
  [
    'two cycles were chosen',
    (form) => ({ ...withScheduleMode(form, 'COURSE'), repeatCount: 2 }),
    '2025-04-18',
  ],
  [
    'two cycles were chosen, and longer',
    (form) => ({ ...withScheduleMode(withDuration(form, '90'), 'COURSE'), repeatCount: 2 }),
    '2025-04-18',
  ],
  [
    'it is daily again',
    (form) => withScheduleMode(withScheduleMode(withDuration(form, '30'), 'COURSE'), 'DAILY'),
    '2025-03-30',
  ],
  [
    'its step was skipped',
    (form) =>
      skipStep(
        { ...withScheduleMode(withDuration(form, '30'), 'COURSE'), stepKey: 'cycle' },
        listWizardSteps(form, false),
      ),
    '2025-03-30',
  ],
])('the end of a cycle when %s', (_name, enter, end) => {
  const form = enter(formOf());
  expect(courseFromForm(form, family, undefined).endDateIso).toBe(end);
  expect(deriveWizardValues(form, family, 'en').scheduleSummaryText.includes('ongoing')).toBe(end === null);
});

it.each<[name: string, schedule: Partial<WizardForm>]>([
  ['a heart pill', { scheduleMode: 'DAILY' }],
  ["a dog's monthly drops", { scheduleMode: 'EVERY_N_DAYS', intervalDays: '30' }],
  ['a weekly pill', { scheduleMode: 'WEEKDAYS', daysOfWeek: [7] }],
])('%s: asked for until the user says otherwise', (_name, schedule) => {
  const endOf = (form: WizardForm) => courseFromForm(form, family, undefined).endDateIso;
  const form = formOf(schedule);
  expect([form, withDuration(form, '90')].map(endOf)).toEqual([null, '2025-05-29']);
  expect(endOf(withScheduleMode(withScheduleMode(form, 'PRN'), 'DAILY'))).toBeNull();
});

it('keeps a month that was chosen over a slip to "As needed", also in a draft', () => {
  const slipped = withScheduleMode(withScheduleMode(withDuration(formOf(), '30'), 'PRN'), 'DAILY');
  const ends = [slipped, resumed(slipped)].map((form) => courseFromForm(form, family, undefined).endDateIso);
  expect(ends).toEqual(['2025-03-30', '2025-03-30']);
});

it("fills in a scan in place of the cabinet's medicine, and keeps what else was chosen", () => {
  const scan = readWizardParams({ prefillName: 'Nurofen', prefillForm: 'SYRUP', prefillPackSize: '150' });
  const chosen = { courseVisibility: 'PRIVATE', scheduleMode: 'PRN', overrideQuietHours: true } as const;
  const linked = { ...inMg(400), ...chosen, cabinetMedicineId: 'cab', cabinetGtin: '04601669002013' };
  expect(withScan(linked, scan)).toMatchObject({
    ...chosen,
    name: 'Nurofen',
    cabinetMedicineId: null,
    cabinetGtin: '',
    doseAmount: 5,
    doseUnit: 'ML',
    remainingUnits: '150',
  });
  expect(withScan(inMg(400), { ...scan, form: 'TABLET' })).toMatchObject({ doseAmount: 400, doseUnit: 'MG' });
});

it('takes back what a box brought that was scanned by mistake, and corrects the one that is scanned again', () => {
  const box = {
    prefillName: 'Nurofen',
    prefillForm: 'SYRUP',
    prefillDosage: '100 mg/5 ml',
    prefillGtin: '1',
  };
  const syrup = withDose(withScan(formOf({ name: '' }), readWizardParams(box)), 7.5, '7.5');
  const otherSide = readWizardParams({ prefillExpiry: '2027-07-31' });
  expect(withScan(syrup, otherSide)).toEqual({
    ...syrup,
    cabinetExpiryIso: '2027-07-31',
    filledIn: expect.anything(),
  });
  const tablets = { prefillName: 'Aspirin', prefillForm: 'TABLET' };
  expect(withScan(withScan(syrup, otherSide), readWizardParams(tablets))).toMatchObject({
    doseUnit: 'TABLET',
    cabinetStrength: '',
    cabinetGtin: '',
    cabinetExpiryIso: '',
  });
});
