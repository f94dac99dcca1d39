import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import { correctForm } from './correctForm';
import { readDraftForm, readDraftStep } from './draftPayload';
import { asNamed } from './filledIn';
import { durationDaysOf } from './formFigures';
import { withMedicine, withoutMedicine } from './medicineChoice';
import { seedWizardForm, withLateMedicine, withScan } from './seedForm';
import type { WizardFamily } from './wizardFamily';
import { readWizardParams, type WizardRouteParams } from './wizardParams';
import { listWizardSteps } from './wizardSteps';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-03T09:00:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

const anna = aMember();
const child = aMember({
  id: 'member_misha',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});

function familyOf(family: Partial<WizardFamily> = {}): WizardFamily {
  return {
    viewer: anna,
    activeMembers: [anna, child],
    cabinetMedicines: [],
    defaultCoursePrivacy: 'SHARED',
    ...family,
  };
}

function open(params: WizardRouteParams, family = familyOf(), payloadJson?: string) {
  return seedWizardForm(readWizardParams(params), family, readDraftForm(payloadJson));
}

it('opens as the course that most people take', () => {
  expect(open({})).toMatchObject({
    stepKey: 'who',
    memberId: 'member_anna',
    courseVisibility: 'SHARED',
    name: '',
    form: 'TABLET',
    doseAmount: 1,
    scheduleMode: 'DAILY',
    timesText: '08:30, 20:30',
    startDateIso: '2025-03-03',
    durationPreset: 'forever',
    remainingUnits: '30',
    autoAddToCabinet: true,
  });
  expect(open({ memberId: 'member_misha' })).toMatchObject({ stepKey: 'med', memberId: 'member_misha' });
  expect(open({}, familyOf({ defaultCoursePrivacy: 'PRIVATE' })).courseVisibility).toBe('PRIVATE');
});

it('takes over what the scanner read, and nothing that it cannot be', () => {
  const scanned = {
    fromScan: '1',
    memberId: '',
    prefillName: 'Nurofen',
    prefillForm: 'SYRUP',
    prefillInn: 'ibuprofen',
    prefillComposition: '',
    prefillExpiry: '2027-07-31',
  };
  expect(open({ ...scanned, prefillPackSize: '150' })).toMatchObject({
    stepKey: 'med',
    memberId: 'member_anna',
    name: 'Nurofen',
    form: 'SYRUP',
    doseUnit: 'ML',
    doseAmount: 5,
    packSize: '150',
    remainingUnits: '150',
    cabinetComposition: 'ibuprofen',
    cabinetExpiryIso: '2027-07-31',
  });
  expect(
    open({ ...scanned, prefillPackSize: '0', prefillForm: 'GAS', prefillExpiry: '07/2027' }),
  ).toMatchObject({
    form: 'TABLET',
    packSize: '30',
    cabinetExpiryIso: '',
  });
  expect(open({ ...scanned, prefillForm: 'INJECTION' }).mealRelation).toBe('ANYTIME');
  expect(open({ ...scanned, prefillPackSize: '7,5' }).packSize).toBe('7.5');
});

it('follows a pack of 21 pills and a pause', () => {
  const pills = aMedicine({
    id: 'cab_pills',
    packAccountingMode: 'WHOLE_PACKS',
    packCyclePreset: 'CYCLE_21_7',
    pauseDaysAfterPack: 7,
    remainingUnits: 42,
  });
  const family = familyOf({ activeMembers: [anna], cabinetMedicines: [pills] });
  const form = open({ cabinetId: 'cab_pills' }, family);
  expect(form).toMatchObject({
    stepKey: 'schedule',
    cabinetMedicineId: 'cab_pills',
    scheduleMode: 'COURSE',
    timesText: '09:00',
    durationPreset: 'forever',
    takeDays: '21',
    pauseDays: '7',
    remainingUnits: '42',
    autoAddToCabinet: false,
  });
  expect(listWizardSteps(form, true).map(({ key }) => key)).toEqual([
    'who',
    'schedule',
    'dose',
    'duration',
    'cycle',
    'review',
  ]);
});

it.each<WizardRouteParams>([
  { cabinetId: 'cab_paracetamol' },
  { memberId: 'member_oleg' },
  { fromScan: '1', memberId: 'member_oleg', prefillName: 'Nurofen' },
])('begins where somebody else can be chosen, for whom the user may enter nothing: %o', (params) => {
  const oleg = aMember({ id: 'member_oleg', isCurrentUser: false });
  const cabinetMedicines = [aMedicine({ ownerMemberIds: [oleg.id] })];
  const form = open(params, familyOf({ activeMembers: [anna, oleg], cabinetMedicines }));
  expect(form).toMatchObject({ stepKey: 'who', memberId: oleg.id });
});

it('writes the stock of a medicine as people here type it', () => {
  syncI18nLocale('ru');
  const family = familyOf({ cabinetMedicines: [aMedicine({ remainingUnits: 12.5 })] });
  expect(open({ cabinetId: 'cab_paracetamol' }, family).remainingUnits).toBe('12,5');
  syncI18nLocale('en');
});

it('fills in a medicine that reaches the cabinet only later, and keeps what was entered meanwhile', () => {
  const start = readWizardParams({ cabinetId: 'cab_paracetamol' });
  const entered = { ...seedWizardForm(start, familyOf(), {}), intervalDays: '5' };
  const medicine = aMedicine({ ownerMemberIds: ['member_misha'], defaultDoseAmount: 0 });
  const family = familyOf({ cabinetMedicines: [medicine] });
  expect(withLateMedicine(entered, medicine, start, family)).toMatchObject({
    stepKey: 'schedule',
    memberId: 'member_misha',
    name: 'Paracetamol',
    doseAmount: 1,
    intervalDays: '5',
    autoAddToCabinet: false,
  });
});

it('names the course so that it is not taken for one of another strength that is at home', () => {
  const cards = ['50 mcg', '75 mcg'].map((strengthText) =>
    aMedicine({ id: strengthText, name: 'Euthyrox', strengthText }),
  );
  const nameWith = (cabinetMedicines: typeof cards) =>
    open({ cabinetId: '75 mcg' }, familyOf({ cabinetMedicines })).name;
  expect([nameWith(cards), nameWith(cards.slice(1))]).toEqual(['Euthyrox 75 mcg', 'Euthyrox']);
});

it('stays with the member whose medicine it was opened for, whatever takes its place', () => {
  const syrup = aMedicine({ id: 'syrup', name: 'Nurofen', ownerMemberIds: ['member_misha'] });
  const shared = aMedicine();
  const family = familyOf({ cabinetMedicines: [syrup, shared] });
  const params = { cabinetId: syrup.id };
  const late = withLateMedicine(open(params), syrup, readWizardParams(params), family);
  for (const unlinked of [open(params, family), late].map(withoutMedicine)) {
    const typed = asNamed({ ...unlinked, name: 'Amoxiclav' });
    const chosen = withMedicine(unlinked, shared, family);
    const scanned = withScan(unlinked, readWizardParams({ fromScan: '1', prefillName: 'Amoxiclav' }));
    expect([typed, chosen, scanned].map(({ memberId }) => memberId)).toEqual(Array(3).fill('member_misha'));
  }
});

it('leaves a course hidden that was hidden before its medicine reached the cabinet', () => {
  const params = { cabinetId: 'cab_paracetamol' };
  const hidden = { ...open(params), courseVisibility: 'PRIVATE' as const };
  const late = withLateMedicine(hidden, aMedicine(), readWizardParams(params), familyOf());
  expect(late.courseVisibility).toBe('PRIVATE');
});

it('corrects a member who is not there and a step that has dropped out', () => {
  const reserved = aMedicine({ exclusiveToOwner: true, ownerMemberIds: ['member_archived'] });
  const family = familyOf({ cabinetMedicines: [reserved] });
  const start = readWizardParams({ cabinetId: reserved.id, memberId: 'member_misha' });
  const form = seedWizardForm(start, family, {});
  expect(form.memberId).toBe('member_archived');

  const steps = listWizardSteps(form, true);
  const corrected = correctForm(form, steps, start, family);
  expect(corrected.memberId).toBe('member_misha');
  expect(correctForm(corrected, steps, start, family)).toBe(corrected);
  expect(correctForm({ ...corrected, stepKey: 'med' }, steps, start, family).stepKey).toBe('who');
  expect(correctForm(form, steps, readWizardParams({}), family).memberId).toBe('member_anna');
});

it('is at rest with a user whose member has not arrived in the family yet', () => {
  const family = familyOf({ viewer: aMember({ id: 'member_guest' }) });
  const form = open({}, family);
  expect(correctForm(form, listWizardSteps(form, false), readWizardParams({}), family)).toBe(form);
});

it('adds the medicine anew when the linked one has left the cabinet', () => {
  const draft = { stepKey: 'dose', cabinetMedicineId: 'cab_deleted', autoAddToCabinet: false };
  const start = readWizardParams({ draftId: 'draft_1' });
  const form = open({ draftId: 'draft_1' }, familyOf(), JSON.stringify(draft));
  expect(correctForm(form, listWizardSteps(form, false), start, familyOf())).toMatchObject({
    stepKey: 'dose',
    cabinetMedicineId: null,
    autoAddToCabinet: true,
  });
});

it('resumes a draft as it was left, and what is left of a damaged one', () => {
  const left = {
    ...open({}),
    stepKey: 'dose' as const,
    name: ' Magne ',
    intervalHours: '7,5',
    repeatCount: 4,
  };
  const payload = { step: 5, ...left };
  expect(open({ draftId: 'draft_1' }, familyOf(), JSON.stringify(payload))).toEqual(left);
  expect(readDraftStep(JSON.stringify(payload))).toBe(5);

  const damaged = {
    ...payload,
    name: 7,
    daysOfWeek: 'all',
    doseAmount: null,
    form: 'GAS',
    titrationSteps: [],
  };
  expect(open({ draftId: 'draft_1' }, familyOf(), JSON.stringify(damaged))).toEqual({ ...left, name: '' });
  for (const payloadJson of ['{', 'null', '[]', '"x"']) {
    expect(open({}, familyOf(), payloadJson)).toEqual(open({}));
    expect(readDraftStep(payloadJson)).toBe(1);
  }
});

it('goes on where an older draft holds a month that nobody chose', () => {
  const resumed = (draft: object) => open({ draftId: 'draft_1' }, familyOf(), JSON.stringify(draft));
  const month = { durationPreset: '30', isDurationChosen: false };
  const drafts = [{ durationPreset: '30' }, month, { ...month, isDurationChosen: true }].map(resumed);
  expect(drafts.map(durationDaysOf)).toEqual([null, null, 30]);

  // It also stands where a pack of contraceptives had taken its place.
  const ongoing = { ...month, durationPreset: 'forever' };
  const pills = resumed({ ...ongoing, filledIn: { name: 'Yarina', filled: ongoing, replaced: month } });
  expect(durationDaysOf(withMedicine(pills, aMedicine(), familyOf()))).toBeNull();
});

it('gives a spot-on by the pipette, whether the scanner opens the wizard or comes back to it', () => {
  const spotOn = {
    prefillName: 'Стронгхолд',
    prefillForm: 'DROPS',
    prefillDosage: 'на холку',
    prefillPackSize: '3',
  };
  const scanned = withScan(open({}), readWizardParams(spotOn));
  for (const form of [open(spotOn), scanned]) {
    expect(form).toMatchObject({ doseAmount: 1, doseUnit: 'UNIT', remainingUnits: '3' });
  }
  const drops = readWizardParams({ prefillName: 'Фенистил', prefillForm: 'DROPS' });
  expect(withScan(scanned, drops)).toMatchObject({ doseAmount: 5, doseUnit: 'DROP' });
});
