import { expect, it } from 'vitest';
import { detectKnownPackMedicinePreset } from '@/domain/cabinet/packPresets';
import { aMember } from '../../../../tests/fixtures/smallFamily';
import type { EditorFamily } from './editorFamily';
import {
  acceptSuggestion,
  applyCyclePreset,
  chooseMedicationForm,
  chooseOwner,
  countWholePacks,
  keepForOnePerson,
} from './formChanges';
import { readPrefill } from './prefill';
import { seedForm } from './seedForm';

const anna = aMember();
const oleg = aMember({ id: 'member_oleg', isCurrentUser: false });
const family: EditorFamily = { viewer: anna, members: [oleg, anna], familySettings: {} };
const form = seedForm(undefined, readPrefill({}));

it('chooses the usual pack of a form for a new medicine only', () => {
  expect(chooseMedicationForm('SYRUP', true)).toEqual({
    form: 'SYRUP',
    defaultDoseUnit: 'ML',
    packSizeText: '100',
    remainingText: '100',
  });
  expect(chooseMedicationForm('SYRUP', false)).toEqual({ form: 'SYRUP', defaultDoseUnit: 'ML' });
});

it('takes over the cycle of a preset, and its pack size where it has one', () => {
  expect(applyCyclePreset('CYCLE_21_7', true)).toEqual({
    packCyclePreset: 'CYCLE_21_7',
    activeUnitsPerPack: 21,
    placeboUnitsPerPack: 0,
    pauseDaysAfterPack: 7,
    packSizeText: '21',
    remainingText: '21',
  });
  expect(applyCyclePreset('CYCLE_21_7', false)).not.toHaveProperty('remainingText');
  expect(applyCyclePreset('NONE', true)).toEqual({
    packCyclePreset: 'NONE',
    activeUnitsPerPack: null,
    placeboUnitsPerPack: null,
    pauseDaysAfterPack: null,
  });
  const overrides = { packSize: 30, activeUnits: null, pauseDays: 3 };
  expect(applyCyclePreset('CONTINUOUS_28_24_4', false, overrides)).toMatchObject({
    activeUnitsPerPack: null,
    placeboUnitsPerPack: 4,
    pauseDaysAfterPack: 3,
    packSizeText: '30',
  });
});

it('keeps a medicine for the user, unless somebody else was chosen', () => {
  expect(keepForOnePerson(form, family).chosenOwnerId).toBe(anna.id);
  expect(keepForOnePerson({ ...form, chosenOwnerId: oleg.id }, family).chosenOwnerId).toBe(oleg.id);
  expect(keepForOnePerson(form, { ...family, viewer: undefined }).chosenOwnerId).toBe(oleg.id);
  expect(countWholePacks(form, family)).toMatchObject({ exclusiveToOwner: true, chosenOwnerId: anna.id });
  expect(chooseOwner(oleg.id, family)).toEqual({ chosenOwnerId: oleg.id, privateChosen: false });
  expect(chooseOwner(anna.id, family)).toEqual({ chosenOwnerId: anna.id });
});

it('follows a suggestion rather than its preset', () => {
  const accept = (name: string) =>
    acceptSuggestion(detectKnownPackMedicinePreset({ name })!, form, family, true);
  expect(accept('Ярина Плюс')).toMatchObject({
    exclusiveToOwner: true,
    packAccountingMode: 'WHOLE_PACKS',
    packCyclePreset: 'CONTINUOUS_28_24_4',
    activeUnitsPerPack: 21,
    placeboUnitsPerPack: 7,
    packSizeText: '28',
    presetSuggestionDismissed: true,
  });
  expect(accept('NuvaRing')).not.toHaveProperty('packSizeText');
});
