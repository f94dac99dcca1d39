import { expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { aMedicine } from '../../../../tests/fixtures/smallFamily';
import { type EditorRouteParams, readPrefill } from './prefill';
import { seedForm, withCurrentStock, withScan } from './seedForm';

const scanned: EditorRouteParams = {
  prefillName: ' Nurofen ',
  prefillDosage: '100 mg/5 ml',
  prefillComposition: ' ',
  prefillInn: 'ibuprofen',
  prefillForm: 'SYRUP',
  prefillPackSize: '150',
  prefillExpiry: '2027-05-31',
  prefillBatch: 'T94102B',
  prefillGtin: '04602565019284',
};

const stored = aMedicine({
  name: 'Nurofen for children',
  form: 'SYRUP',
  defaultDoseUnit: 'ML',
  packSize: 100,
});

it('opens empty for a new medicine, as most are', () => {
  expect(seedForm(undefined, readPrefill({ prefillForm: 'LOZENGE' }), 'replenish')).toMatchObject({
    name: '',
    form: 'TABLET',
    defaultDoseUnit: 'TABLET',
    packSizeText: '30',
    remainingText: '30',
    expiryDateIso: '',
    storageCondition: 'ROOM',
    packAccountingMode: 'UNITS',
    chosenOwnerId: null,
    editorMode: 'edit',
  });
});

it('fills a new medicine with all that was scanned, the pack being full', () => {
  expect(seedForm(undefined, readPrefill(scanned))).toMatchObject({
    name: 'Nurofen',
    strengthText: '100 mg/5 ml',
    composition: 'ibuprofen',
    form: 'SYRUP',
    defaultDoseUnit: 'ML',
    packSizeText: '150',
    remainingText: '150',
    expiryDateIso: '2027-05-31',
    batchNumber: 'T94102B',
    gtin: '04602565019284',
  });
});

it('gives a stored medicine only what it lacks, until it is scanned anew', () => {
  const prefill = readPrefill(scanned);
  const opened = seedForm({ ...stored, batchNumber: 'A1' }, prefill);
  expect(opened).toMatchObject({
    name: 'Nurofen for children',
    packSizeText: '100',
    remainingText: '30',
    strengthText: '100 mg/5 ml',
    batchNumber: 'A1',
  });

  const rescanned = withScan(
    opened,
    readPrefill({ ...scanned, prefillName: '', prefillForm: 'TABLET' }),
    false,
  );
  expect(rescanned).toMatchObject({
    name: 'Nurofen for children',
    form: 'TABLET',
    defaultDoseUnit: 'TABLET',
    packSizeText: '150',
    remainingText: '30',
    batchNumber: 'T94102B',
  });
  // The scanner found neither form nor pack size.
  const bare = readPrefill({ ...scanned, prefillForm: '', prefillPackSize: '' });
  expect(withScan(opened, bare, false)).toMatchObject({ form: 'SYRUP', packSizeText: '100' });
});

it('keeps what was typed for a new medicine before it is scanned', () => {
  const typed = { ...seedForm(undefined, readPrefill({})), name: 'Nurofeen', note: 'Top shelf' };
  expect(withScan(typed, readPrefill(scanned), true)).toMatchObject({
    name: 'Nurofen',
    note: 'Top shelf',
    packSizeText: '150',
    remainingText: '150',
  });
  const started = { ...typed, remainingText: '8' };
  expect(withScan(started, readPrefill(scanned), true).remainingText).toBe('8');
});

it('shows what the batches say, and follows the stock until an amount is typed', () => {
  const batch = { openedDateIso: null, shelfLifeAfterOpeningDays: null, packSize: 20 };
  const medicine = aMedicine({
    expiryDateIso: '2025-01-31',
    batches: [
      { ...batch, id: 'empty', batchNumber: 'A', expiryDateIso: '2025-01-31', remainingUnits: 0 },
      { ...batch, id: 'next', batchNumber: 'B', expiryDateIso: '2026-02-28', remainingUnits: 12 },
    ],
  });
  const form = seedForm(medicine, readPrefill({}));
  expect(form).toMatchObject({ expiryDateIso: '2026-02-28', batchNumber: 'B', remainingText: '12' });

  expect(withCurrentStock(form, medicine)).toBe(form);
  const used = { ...medicine, batches: [{ ...medicine.batches![1], remainingUnits: 11.5 }] };
  expect(withCurrentStock(form, used).remainingText).toBe('11.5');
  syncI18nLocale('ru');
  expect(withCurrentStock(form, used).remainingText).toBe('11,5');
  syncI18nLocale('en');
  const typed = { ...form, remainingText: '8', remainingTyped: true };
  expect(withCurrentStock(typed, used)).toMatchObject({ remainingText: '8' });
});

it.each([
  ['the open pack', 9, 28, '9'],
  ['a full one while all are sealed', 0, 28, '28'],
  ['nothing without packs', 0, 0, '0'],
])('starts the count of the pack in use with %s', (_case, open, sealed, text) => {
  const pack = { batchNumber: null, expiryDateIso: null, shelfLifeAfterOpeningDays: null, packSize: 28 };
  const medicine = aMedicine({
    packAccountingMode: 'WHOLE_PACKS',
    packSize: 28,
    batches: [
      {
        ...pack,
        id: 'a',
        openedDateIso: '2025-03-01',
        remainingUnits: open,
        packStatus: open ? 'ACTIVE' : 'FINISHED',
      },
      {
        ...pack,
        id: 'b',
        openedDateIso: null,
        remainingUnits: sealed,
        packStatus: sealed ? 'SEALED' : 'FINISHED',
      },
    ],
  });
  expect(seedForm(medicine, readPrefill({})).activePackRemainingText).toBe(text);
});
