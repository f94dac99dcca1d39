import { expect, it } from 'vitest';
import { stockUnitOfCourse } from '@/domain/cabinet/stockUnit';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { RecordVisibility } from '@/domain/records/enumerations';
import { aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import { courseFromForm } from './courseFromForm';
import {
  withDose,
  withDoseUnit,
  withDuration,
  withMedicationForm,
  withMember,
  withScheduleMode,
  withVisibility,
  withWeekdayToggled,
} from './formChanges';
import { durationPresetOf, stagesOf, suggestMedicines, unitsPerIntakeOf } from './formFigures';
import { withMedicine, withoutMedicine } from './medicineChoice';
import { seedWizardForm, withScan } from './seedForm';
import { checkStep, findFault } from './stepChecks';
import { newStage } from './titrationStages';
import { isPrivateCourse, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';
import { readWizardParams } from './wizardParams';
import { listWizardSteps, skipStep } from './wizardSteps';

const anna = aMember();
const oleg = aMember({ id: 'member_oleg', isCurrentUser: false });
const family: WizardFamily = {
  viewer: anna,
  activeMembers: [anna, oleg],
  cabinetMedicines: [],
  defaultCoursePrivacy: 'PRIVATE',
};

const formOf = (values: Partial<WizardForm> = {}): WizardForm => ({
  ...seedWizardForm(readWizardParams({}), family, {}),
  ...values,
});

const scheduleOf = (form: WizardForm) => courseFromForm(form, family, undefined).schedule;

it('keeps a course private only while it is for oneself', () => {
  const own = formOf();
  const other = withMember(own, oleg, family);
  expect(isPrivateCourse(own, family)).toBe(true);
  expect(other).toMatchObject({ memberId: 'member_oleg', courseVisibility: 'SHARED' });
  expect(withMember(other, anna, family).courseVisibility).toBe('PRIVATE');

  const shared = aMedicine();
  const stocked = { ...family, cabinetMedicines: [shared] };
  // As the first step has said.
  expect(withMedicine(own, shared, stocked).courseVisibility).toBe('PRIVATE');
  const others = formOf({ memberId: oleg.id, cabinetMedicineId: shared.id });
  expect(withMember(others, anna, stocked).courseVisibility).toBe('SHARED');
});

it('starts at "Only me" in private mode, whichever way the member and the medicine are chosen', () => {
  const viewer = aMember({ intakeVisibility: 'PRIVATE' });
  const shared = aMedicine();
  const reserved = aMedicine({ id: 'cab_reserved', exclusiveToOwner: true, ownerMemberIds: [viewer.id] });
  const discreet: WizardFamily = {
    viewer,
    activeMembers: [viewer, oleg],
    cabinetMedicines: [shared, reserved],
    defaultCoursePrivacy: 'SHARED',
  };
  const own = seedWizardForm(readWizardParams({}), discreet, {});
  const others = withMember(own, oleg, discreet);
  const arePrivate = (...forms: WizardForm[]) => forms.map((form) => isPrivateCourse(form, discreet));

  expect(
    arePrivate(
      own,
      seedWizardForm({ ...readWizardParams({}), cabinetId: shared.id }, discreet, {}),
      withMedicine(own, shared, discreet),
      withMember(withMedicine(others, shared, discreet), viewer, discreet),
      withMedicine(others, reserved, discreet),
    ),
  ).not.toContain(false);
  expect(
    arePrivate(
      withMedicine(others, shared, discreet),
      withMedicine({ ...own, courseVisibility: 'SHARED' }, shared, discreet),
    ),
  ).not.toContain(true);
});

it('keeps a course hidden that the user has hidden, whichever medicine he chooses then', () => {
  const shared = aMedicine();
  const open: WizardFamily = { ...family, cabinetMedicines: [shared], defaultCoursePrivacy: 'SHARED' };
  const hidden = withVisibility(seedWizardForm(readWizardParams({}), open, {}), 'PRIVATE', open);
  expect(isPrivateCourse(withMedicine(hidden, shared, open), open)).toBe(true);
});

const hidden = aMedicine({
  id: 'hidden',
  name: 'Zoloft',
  visibility: 'PRIVATE',
  privateOwnerMemberId: anna.id,
});
const toOlegAndBack = (form: WizardForm, of: WizardFamily) =>
  withMember(withMember(form, oleg, of), anna, of);

it.each<
  [
    way: string,
    usual: RecordVisibility,
    openedFor: CabinetMedicine,
    change: (form: WizardForm, of: WizardFamily) => WizardForm,
    isPrivate: boolean,
  ]
>([
  ['a hidden one', 'SHARED', hidden, (form) => form, true],
  ['a hidden one, then for Oleg and back', 'SHARED', hidden, toOlegAndBack, true],
  [
    'an older draft with a hidden one',
    'SHARED',
    hidden,
    (form, of) => seedWizardForm(readWizardParams({ draftId: 'older' }), of, { ...form, filledIn: null }),
    true,
  ],
  ['a shared one', 'PRIVATE', aMedicine(), (form) => form, false],
  [
    'a shared one, hidden, then for Oleg and back',
    'PRIVATE',
    aMedicine(),
    (form, of) => toOlegAndBack(withVisibility(form, 'PRIVATE', of), of),
    false,
  ],
  [
    'a shared one, then a hidden one and "Only me" pressed again',
    'SHARED',
    aMedicine(),
    (form, of) => withVisibility(withVisibility(withMedicine(form, hidden, of), 'SHARED', of), 'PRIVATE', of),
    true,
  ],
])(
  'shows the next medicine as the first step has said: opened for %s',
  (_way, usual, openedFor, change, isPrivate) => {
    const next = aMedicine({ id: 'next', name: 'Enalapril' });
    const stocked = { ...family, cabinetMedicines: [openedFor, hidden, next], defaultCoursePrivacy: usual };
    const opened = seedWizardForm(readWizardParams({ cabinetId: openedFor.id }), stocked, {});
    const said = change(opened, stocked);
    const forms = [said, withMedicine(said, next, stocked)];
    expect(forms.map((form) => isPrivateCourse(form, stocked))).toEqual([isPrivate, isPrivate]);
  },
);

it('leaves the privacy alone when the chosen member is pressed again', () => {
  const hidden = formOf({ courseVisibility: 'PRIVATE' });
  expect(withMember(hidden, anna, { ...family, defaultCoursePrivacy: 'SHARED' })).toBe(hidden);
});

it('does not take a private medicine along to another member, who may not draw on it', () => {
  const medicine = aMedicine({ visibility: 'PRIVATE', privateOwnerMemberId: anna.id });
  const linked = formOf({ cabinetMedicineId: medicine.id, autoAddToCabinet: false });
  expect(withMember(linked, oleg, { ...family, cabinetMedicines: [medicine] })).toMatchObject({
    memberId: oleg.id,
    cabinetMedicineId: null,
    autoAddToCabinet: true,
  });
});

it('does not show the family a medicine that only the user sees when its name is typed', () => {
  const own = { visibility: 'PRIVATE', privateOwnerMemberId: anna.id } as const;
  const medicines = [aMedicine(own), aMedicine({ id: 'shared', name: 'Nurofen' })];
  const open: WizardFamily = { ...family, cabinetMedicines: medicines, defaultCoursePrivacy: 'SHARED' };
  const typed = (name: string) => formOf({ courseVisibility: 'SHARED', name });
  const arePrivate = (...forms: WizardForm[]) => forms.map((form) => isPrivateCourse(form, open));
  const paracetamol = typed(' paracetamol 250 mg ');
  const again = withMember(withMember(paracetamol, oleg, open), anna, open);
  expect(arePrivate(paracetamol, withMedicationForm(paracetamol, 'SYRUP'), again)).not.toContain(false);

  const shown = withVisibility(paracetamol, 'SHARED', open);
  const ofOthers = { ...open, viewer: oleg, activeMembers: [oleg] };
  expect(arePrivate(typed('Nurofen'), shown, withMedicationForm(shown, 'SYRUP'))).not.toContain(true);
  expect(isPrivateCourse({ ...paracetamol, memberId: oleg.id }, ofOthers)).toBe(false);
});

it('starts over with dose, stages and pack when another form is chosen', () => {
  expect(withMedicationForm(formOf(), 'OINTMENT')).toMatchObject({
    doseUnit: 'APPLICATION',
    mealRelation: 'ANYTIME',
    packSize: '30',
    titrationSteps: [{ doseAmount: 1 }, { doseAmount: 2 }],
  });
  expect(withMedicationForm(formOf({ cabinetMedicineId: 'cab', packSize: '12' }), 'SYRUP').packSize).toBe(
    '12',
  );

  const syrup = withMedicationForm(formOf(), 'SYRUP');
  expect(withDoseUnit(syrup, 'SPOON')).toMatchObject({
    doseAmount: 1,
    titrationSteps: [{ doseAmount: 1, durationValue: 7 }, { doseAmount: 1.5 }],
  });
  expect(withDoseUnit(syrup, 'ML')).toBe(syrup);
  expect(withDoseUnit({ ...syrup, doseText: '03' }, 'SPOON').doseText).toBe('03');
  const injection = withMedicationForm(formOf(), 'INJECTION');
  expect(withDoseUnit(withDoseUnit(injection, 'UNIT'), 'ML').doseAmount).toBe(1);
});

it('counts what is taken by the spoon in the millilitres of the bottle', () => {
  const syrup = formOf({ form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2 });
  expect(unitsPerIntakeOf(syrup, undefined)).toBe(10);
  expect(stockUnitOfCourse(syrup, undefined)).toBe('ML');
  expect(stockUnitOfCourse(formOf({ doseUnit: 'MG' }), undefined)).toBe('TABLET');
  expect(stockUnitOfCourse(syrup, aMedicine({ form: 'SYRUP', defaultDoseUnit: 'ML' }))).toBe('ML');
});

it('changes with the schedule only what the schedule cannot have', () => {
  const titrated = formOf({ titrationEnabled: true });
  expect(withScheduleMode(titrated, 'COURSE')).toEqual({ ...titrated, scheduleMode: 'COURSE' });
  const asNeeded = withScheduleMode(withDuration(titrated, '10'), 'PRN');
  expect(durationPresetOf(asNeeded)).toBe('forever');
  expect(durationPresetOf(withScheduleMode(asNeeded, 'DAILY'))).toBe('10');
  expect(withScheduleMode(titrated, 'EVERY_N_DAYS').timesText).toBe('08:30');
  expect(withScheduleMode(formOf({ timesText: '7:30' }), 'EVERY_N_DAYS').timesText).toBe('09:00');
  expect(withWeekdayToggled(formOf({ daysOfWeek: [3, 5] }), 1).daysOfWeek).toEqual([1, 3, 5]);
  expect(withWeekdayToggled(formOf({ daysOfWeek: [3, 5] }), 3).daysOfWeek).toEqual([5]);
});

it.each(['EVERY_N_DAYS', 'EVERY_N_HOURS', 'PRN'] as const)(
  'a taper, and the "No end" chosen for it, outlive a slip to %s, which has no stages',
  (mode) => {
    const titrationSteps = [60, 40, 20].map(newStage);
    const taper = withDuration(formOf({ titrationEnabled: true, titrationSteps }), 'forever');
    const slipped = withScheduleMode(taper, mode);
    expect(scheduleOf(slipped)).not.toHaveProperty('titrationSteps');
    const back = withScheduleMode(slipped, 'DAILY');
    expect(scheduleOf(back)).toMatchObject({ titrationSteps });
    expect(durationPresetOf(back)).toBe('forever');
    // What was entered meanwhile was entered without stages.
    const pills = aMedicine({ packAccountingMode: 'WHOLE_PACKS', packCyclePreset: 'CYCLE_21_7' });
    const scan = readWizardParams({ fromScan: '1', prefillName: 'Ibuprofen' });
    for (const entered of [
      withDose(slipped, 10, '10'),
      withMedicine(slipped, pills, family),
      withScan(slipped, scan),
    ]) {
      expect(stagesOf(withScheduleMode(entered, 'COURSE'))).toEqual([]);
    }
  },
);

it('begins the stages anew in the unit of a medicine, and leaves those that are in it already', () => {
  const dosesOf = ({ titrationSteps }: WizardForm) => titrationSteps.map(({ doseAmount }) => doseAmount);
  const capsules = aMedicine({ form: 'CAPSULE', defaultDoseUnit: 'MG', defaultDoseAmount: 300 });
  expect(dosesOf(withMedicine(formOf(), capsules, family))).toEqual([300, 325]);
  expect(dosesOf(withMedicine(formOf(), aMedicine(), family))).toEqual([1, 1.25]);
  const scanned = readWizardParams({ prefillName: 'Nurofen', prefillForm: 'SYRUP' });
  expect(dosesOf(seedWizardForm(scanned, family, {}))).toEqual([5, 6]);
});

it('fills in all that a medicine of the cabinet says, and keeps it when the link goes', () => {
  const pills = aMedicine({
    packAccountingMode: 'WHOLE_PACKS',
    packCyclePreset: 'CYCLE_21_7',
    activeUnitsPerPack: 24,
    pauseDaysAfterPack: 4,
    exclusiveToOwner: true,
    ownerMemberIds: ['member_oleg'],
  });
  const linked = withMedicine(formOf(), pills, family);
  expect(linked).toMatchObject({
    memberId: 'member_oleg',
    name: 'Paracetamol',
    scheduleMode: 'COURSE',
    timesText: '09:00',
    takeDays: '24',
    pauseDays: '4',
  });
  expect(withoutMedicine(linked)).toEqual({ ...linked, cabinetMedicineId: null, autoAddToCabinet: true });
});

it('does not pause a heart pill for a week each month because the contraceptive was linked before it', () => {
  const cycle = { packAccountingMode: 'WHOLE_PACKS', packCyclePreset: 'CYCLE_21_7' } as const;
  const [pills, enalapril] = [aMedicine({ id: 'pills', name: 'Pills', ...cycle }), aMedicine()];
  const stocked = { ...family, cabinetMedicines: [pills, enalapril] };
  const linked = withMedicine(formOf(), pills, stocked);
  const daily = { scheduleMode: 'DAILY', durationPreset: 'forever', isDurationChosen: false };
  expect(withMedicine(linked, enalapril, stocked)).toMatchObject(daily);
  expect(withMedicine(withoutMedicine(linked), enalapril, stocked)).toMatchObject(daily);
  expect(withMedicine(withoutMedicine(linked), pills, stocked).scheduleMode).toBe('COURSE');
  const { filledIn: _, ...olderDraft } = linked;
  const resumed = seedWizardForm(readWizardParams({}), stocked, olderDraft);
  expect(withMedicine(resumed, enalapril, stocked)).toMatchObject(daily);
  const ongoing = withDuration(linked, 'forever');
  expect(durationPresetOf(withMedicine(ongoing, enalapril, stocked))).toBe('forever');
});

it.each([
  ['m', []],
  ['magn', ['Magnesium B6']],
  [' MAGNESIUM b6 100 mg', ['Magnesium B6']],
  ['an', ['Panadol', 'Anaferon', 'Ranitidin']],
  // With a Cyrillic "в".
  ['magnesium в', ['Magnesium B6']],
])('suggests for "%s" what may be the same medicine', (typed, expected) => {
  const names = ['Panadol', 'Anaferon', 'Ranitidin', 'Analgin', 'Magnesium B6'];
  const medicines = names.map((name) => aMedicine({ id: name, name, strengthText: '100 mg' }));
  expect(suggestMedicines(typed, medicines).map(({ name }) => name)).toEqual(expected);
});

it('skips an optional step together with what it is for', () => {
  const form = formOf({ scheduleMode: 'COURSE', titrationEnabled: true, stepKey: 'cycle' });
  const afterCycle = skipStep(form, listWizardSteps(form, false));
  expect(afterCycle).toMatchObject({ scheduleMode: 'DAILY', stepKey: 'titration' });
  const afterTitration = skipStep(afterCycle, listWizardSteps(afterCycle, true));
  expect(afterTitration).toMatchObject({ titrationEnabled: false, stepKey: 'review' });
});

it.each([
  ['0', false],
  ['', false],
  ['abc', false],
  ['3651', false],
  ['1,5', false],
  ['3650', true],
])('a course of "%s" days: %s', (customDurationDays, isPossible) => {
  const form = formOf({ name: 'Magne', durationPreset: 'custom', customDurationDays });
  expect(checkStep('duration', form) === null).toBe(isPossible);
  expect(findFault(form)?.form.stepKey).toBe(isPossible ? undefined : 'duration');
});

it('finds the first step to mend, also one that a linked medicine hides', () => {
  const nameless = formOf({ name: ' ', cabinetMedicineId: 'cab', scheduleMode: 'WEEKDAYS', daysOfWeek: [] });
  const fault = findFault(nameless, 'en');
  expect(fault).toMatchObject({
    error: 'Enter the medicine name.',
    form: { stepKey: 'med', editLinkedMedDetails: true },
  });
  expect(findFault({ ...nameless, name: 'Magne' })?.form.stepKey).toBe('schedule');
});
