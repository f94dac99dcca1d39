import { expect, it } from 'vitest';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import type { EditorFamily } from './editorFamily';
import type { EditorForm } from './editorForm';
import { findFault } from './findFault';
import { readPrefill } from './prefill';
import { seedForm } from './seedForm';

const family: EditorFamily = { viewer: aMember(), members: [aMember()], familySettings: {} };
const packs = aMedicine({ packAccountingMode: 'WHOLE_PACKS' });
const adjusting: Partial<EditorForm> = { editorMode: 'replenish', wholePackRestockTab: 'adjust' };

it.each<[string | null, Partial<EditorForm>, CabinetMedicine?]>([
  [null, { name: 'Ibuprofen', expiryDateIso: ' 2027-02-28 ' }],
  ['invalidExpiry', { name: '', expiryDateIso: '2027-02-30' }],
  ['invalidOpened', { name: 'Ibuprofen', openedDateIso: 'yesterday' }],
  ['missingName', { name: '  ' }],
  [null, { name: '', editorMode: 'replenish' }, aMedicine()],
  ['invalidActiveRemaining', { ...adjusting, activePackRemainingText: '-1' }, packs],
  ['invalidActiveRemaining', { ...adjusting, activePackRemainingText: 'two' }, packs],
  ['invalidPackSize', { editorMode: 'replenish', wholePackRestockTab: 'packs', packSizeText: '2x14' }, packs],
  ['invalidPackSize', { name: 'Magne', packSizeText: '0' }, undefined],
  [null, { ...adjusting, activePackRemainingText: '' }, packs],
  [null, { ...adjusting, activePackRemainingText: 'two' }, aMedicine()],
])('finds %s in %o', (fault, entered, medicine) => {
  const form = { ...seedForm(medicine, readPrefill({})), ...entered };
  expect(findFault(form, medicine, family)).toBe(fault && `edit.errors.${fault}`);
});

it('wants an owner for a personal medicine, and a right for one of the shared cabinet', () => {
  const form = { ...seedForm(undefined, readPrefill({})), name: 'Yasmin', exclusiveToOwner: true };
  const nobody = { viewer: undefined, members: [], familySettings: {} };
  expect(findFault(form, undefined, nobody)).toBe('edit.errors.missingOwner');
  expect(findFault(form, undefined, family)).toBeNull();

  const child = aMember({ role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const viewedByChild = { ...family, viewer: child };
  expect(findFault(form, aMedicine(), viewedByChild)).toBe('edit.errors.noEditPermission');
  expect(findFault(form, undefined, viewedByChild)).toBeNull();
});
