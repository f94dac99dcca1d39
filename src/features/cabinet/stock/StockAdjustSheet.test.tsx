import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { adjustCabinetStockUnits } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { aCabinetBatch, aMedicine } from '../../../../tests/fixtures/smallFamily';
import { StockAdjustSheet, type StockAdjustSheetProps } from './StockAdjustSheet';

beforeEach(() => void syncI18nLocale('en'));

const batch = (id: string, remainingUnits: number) => aCabinetBatch({ id, batchNumber: id, remainingUnits });

function open(medicine: CabinetMedicine, overrides: Partial<StockAdjustSheetProps> = {}) {
  const onClose = vi.fn();
  const draw = (shown: CabinetMedicine) => (
    <PhoneWindow>
      <StockAdjustSheet
        visible
        medicine={shown}
        onClose={onClose}
        onAdjustStock={async () => true}
        onUpdateBatch={async () => true}
        onRemoveBatch={async () => true}
        {...overrides}
      />
    </PhoneWindow>
  );
  const { rerender } = render(draw(medicine));
  const field = () => screen.getByTestId<HTMLInputElement>('stock-amount');
  return {
    onClose,
    redraw: (shown: CabinetMedicine) => rerender(draw(shown)),
    amount: () => field().value,
    type: (value: string) => fireEvent.change(field(), { target: { value } }),
    save: () => act(async () => void fireEvent.click(screen.getByTestId('stock-save'))),
  };
}

const medicine = aMedicine({ remainingUnits: 30, batches: [batch('A', 10), batch('B', 20)] });

it('keeps what is typed when the change cannot be saved, although the family shows it already', async () => {
  const onAdjustStock = vi.fn(async (units: number, options: object) => {
    sheet.redraw(adjustCabinetStockUnits(medicine, units, options));
    throw new Error('disk full');
  });
  const sheet = open(medicine, { onAdjustStock });
  sheet.type('0');
  await sheet.save();
  expect(onAdjustStock).toHaveBeenCalledExactlyOnceWith(0, { batchId: 'A' });
  expect(screen.getByText('Could not complete the action')).toBeTruthy();
  expect(sheet.amount()).toBe('0');
  expect(screen.getByRole('button', { pressed: true, name: /^A/ })).toBeTruthy();
  expect(sheet.onClose).not.toHaveBeenCalled();

  await sheet.save();
  expect(onAdjustStock).toHaveBeenLastCalledWith(0, { batchId: 'A' });
});

it('says that a change is not allowed, and closes after one that is', async () => {
  const onAdjustStock = vi.fn(async () => false);
  const sheet = open(medicine, { onAdjustStock });
  sheet.type('4');
  await sheet.save();
  expect(screen.getByText(/^Under family rules/)).toBeTruthy();
  expect([sheet.amount(), sheet.onClose.mock.calls.length]).toEqual(['4', 0]);

  onAdjustStock.mockResolvedValue(true);
  await sheet.save();
  expect(sheet.onClose).toHaveBeenCalledTimes(1);
});

it('is not disturbed by a redraw, but takes over new stock', () => {
  const sheet = open(medicine);
  sheet.type('7');
  sheet.redraw({ ...medicine, note: 'top shelf', batches: medicine.batches?.map((one) => ({ ...one })) });
  expect(sheet.amount()).toBe('7');
  sheet.redraw({ ...medicine, batches: [batch('A', 9), batch('B', 20)] });
  expect(sheet.amount()).toBe('9');
});
