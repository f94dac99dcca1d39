import { expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { normalizeWholePackMedicine } from '@/domain/cabinet/packs';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import { aCabinetBatch, aMedicine } from '../../../../tests/fixtures/smallFamily';
import { defaultBatchId, offeredBatches } from './offeredBatches';
import {
  beginStockEdit,
  followStore,
  pickBatch,
  readStockChange,
  type StockEdit,
  type StockTexts,
  steppedAmount,
  stockFigures,
} from './stockEdit';

const batch = (id: string, overrides: Partial<CabinetBatch> = {}) => aCabinetBatch({ id, ...overrides });
const loose = (...batches: CabinetBatch[]) => aMedicine({ batches });
const packs = (...batches: CabinetBatch[]) =>
  normalizeWholePackMedicine(
    aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 28, remainingUnits: 0, batches }),
  );
const used = { remainingUnits: 0 };
const sealed: Partial<CabinetBatch> = { remainingUnits: 28, packSize: 28, packStatus: 'SEALED' };
const finished: Partial<CabinetBatch> = { remainingUnits: 0, packSize: 28, packStatus: 'FINISHED' };

const offeredFor = (medicine: CabinetMedicine, askedId: string | null = null) => [
  offeredBatches(medicine, [askedId]).map(({ id }) => id),
  defaultBatchId(medicine, askedId),
];

it('offers what holds units, and begins with what is in use', () => {
  const dated = loose(
    batch('undated'),
    batch('later', { expiryDateIso: '2027-06-30' }),
    batch('sooner', { expiryDateIso: '2027-01-31' }),
    batch('used', used),
  );
  expect(offeredFor(dated)).toEqual([['undated', 'later', 'sooner'], 'sooner']);
  expect(offeredFor(dated, 'used')).toEqual([['used', 'undated', 'later', 'sooner'], 'used']);
  expect(offeredFor(loose(...(dated.batches ?? []), batch('open', { openedDateIso: '2026-01-01' })))[1]).toBe(
    'open',
  );

  const open: Partial<CabinetBatch> = { remainingUnits: 5, packSize: 28, packStatus: 'ACTIVE' };
  expect(offeredFor(packs(batch('a', finished), batch('b', sealed), batch('c', open)))).toEqual([
    ['b', 'c'],
    'c',
  ]);
  expect(offeredFor(packs(batch('a', finished), batch('b', finished)))).toEqual([['a', 'b'], 'a']);
  expect(offeredFor(aMedicine())).toEqual([[], null]);
});

const typing = (edit: StockEdit, texts: Partial<StockTexts>): StockEdit => ({
  ...edit,
  texts: { ...edit.texts, ...texts },
});

it.each([
  ['1,5', 1.5, -8.5],
  ['12', 12, 2],
  ['', 10, 0],
  ['-1', 10, 0],
  ['x', 10, 0],
])('shows "%s" typed over 10 units as %s', (amount, target, change) => {
  const medicine = loose(batch('a'));
  expect(stockFigures(typing(beginStockEdit(medicine, null), { amount }), medicine)).toMatchObject({
    current: 10,
    target,
    change,
  });
});

it.each([
  ['TABLET', 'MG', 30, 5, [0, 15, 30]],
  ['TABLET', 'TABLET', 19, null, [0, 9.5, 19]],
  ['OINTMENT', 'G', 20, 5, [0, 10, 20]],
] as const)('steps a %s dosed in %s by single units', (form, defaultDoseUnit, packSize, bigStep, presets) => {
  const medicine = aMedicine({ form, defaultDoseUnit, packSize });
  const figures = stockFigures(beginStockEdit(medicine, null), medicine);
  expect(figures).toMatchObject({ step: 1, bigStep });
  expect(figures.presets.map(({ units }) => units)).toEqual(presets);
});

it.each([
  ['7', -1, '6'],
  ['0.5', -1, '0'],
  ['-3', 5, '2'],
  ['?', 1, '11'],
  ['2,25', 1, '3.25'],
])('steps from "%s" by %s to %s', (text, by, expected) => {
  expect(steppedAmount(text, 10, by)).toBe(expected);
});

it('writes amounts as the language does', () => {
  syncI18nLocale('ru');
  expect(beginStockEdit(aMedicine({ remainingUnits: 7.5 }), null).texts.amount).toBe('7,5');
  expect(steppedAmount('7,5', 0, 1)).toBe('8,5');
  syncI18nLocale('en');
});

it('saves only the amount while the details are closed, and lets the pack grow to it', () => {
  const medicine = loose(batch('a'));
  const edit = typing(beginStockEdit(medicine, null), { packSize: 'x', expiry: 'never' });
  const read = (amount: string) => readStockChange(typing(edit, { amount }), medicine);
  expect(read('12,5')).toEqual({ kind: 'amount', units: 12.5, options: { batchId: 'a' } });
  expect(read('40')).toEqual({ kind: 'amount', units: 40, options: { batchId: 'a', packSize: 40 } });
  for (const unreadable of ['', '-1', 'a few']) {
    expect(read(unreadable)).toEqual({ kind: 'error', error: 'stockAdjust.errors.invalidAmount' });
  }
});

it('saves the whole batch while the details are open, and without one the pack size', () => {
  const medicine = loose(batch('a', { expiryDateIso: '2027-01-31', batchNumber: 'T1' }));
  const edit = beginStockEdit(medicine, 'a');
  const read = (texts: Partial<StockTexts>) => readStockChange(typing(edit, texts), medicine);
  expect(read({ packSize: '50', expiry: '', opened: '2026-03-10', batchNumber: ' T2 ' })).toEqual({
    kind: 'batch',
    batchId: 'a',
    patch: {
      remainingUnits: 10,
      packSize: 50,
      expiryDateIso: null,
      batchNumber: 'T2',
      openedDateIso: '2026-03-10',
    },
  });
  expect(read({ packSize: '0' })).toMatchObject({ error: 'stockAdjust.errors.invalidPackSize' });
  expect(read({ expiry: '2027-02-30' })).toMatchObject({ error: 'edit.errors.invalidExpiry' });
  expect(read({ opened: 'x' })).toMatchObject({ error: 'edit.errors.invalidOpened' });

  const plain = aMedicine({ remainingUnits: 4 });
  const opened = { ...beginStockEdit(plain, null), detailsOpen: true };
  expect(readStockChange(typing(opened, { packSize: '10' }), plain)).toEqual({
    kind: 'amount',
    units: 4,
    options: { packSize: 10 },
  });
});

it('keeps what is typed until the store has another figure for the same batch', () => {
  const [a, b] = [batch('a'), batch('b', { remainingUnits: 7 })];
  const edit = typing(pickBatch(beginStockEdit(loose(a, b), null), loose(a, b), 'b'), { amount: '3' });
  expect(followStore(edit, { ...loose({ ...a, remainingUnits: 9 }, { ...b }), note: 'new' }, null)).toBe(
    edit,
  );
  const synchronised = loose(a, { ...b, remainingUnits: 6 });
  expect(followStore(edit, synchronised, null)).toMatchObject({
    selectedBatchId: 'b',
    texts: { amount: '6' },
  });
  // The default has become another batch; the one that was picked is still there.
  expect(followStore(edit, loose({ ...a, remainingUnits: 0 }, b), null)).toMatchObject({
    selectedBatchId: 'b',
    texts: { amount: '3' },
  });
  expect(followStore(edit, loose(a), null)).toMatchObject({ selectedBatchId: 'a', texts: { amount: '10' } });
});

it('moves on with the pack in use, and keeps what was typed when it could not be saved', () => {
  const before = packs(
    batch('a', { ...sealed, packStatus: 'ACTIVE', remainingUnits: 1 }),
    batch('b', sealed),
  );
  const after = packs(batch('a', finished), batch('b', sealed));
  const edit = typing(beginStockEdit(before, null), { amount: '0' });
  expect(followStore(edit, after, null)).toMatchObject({ selectedBatchId: 'b', texts: { amount: '28' } });

  const failed = followStore({ ...edit, filledWith: null }, after, null);
  expect(failed).toMatchObject({ selectedBatchId: 'a', texts: { amount: '0' } });
  expect(followStore(failed, after, null)).toBe(failed);
});
