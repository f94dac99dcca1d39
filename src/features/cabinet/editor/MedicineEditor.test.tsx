import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMedicine, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { MedicineEditor } from './MedicineEditor';
import type { EditorRouteParams } from './prefill';

const router = vi.hoisted(() => ({ canGoBack: () => true, back: vi.fn() }));
vi.mock('expo-router', () => ({ router, useNavigation: () => ({ isFocused: () => true }) }));

const upsertCabinetMedicine = vi.fn(async () => 'cab_paracetamol');

beforeEach(() => {
  vi.clearAllMocks();
  syncI18nLocale('en');
  keep([aMedicine()]);
  useKalvioStore.setState({ upsertCabinetMedicine });
});

function keep(cabinetMedicines: CabinetMedicine[]) {
  act(() => useKalvioStore.setState({ snapshot: aSnapshot({ cabinetMedicines }) }));
}

function openEditor(first: EditorRouteParams = {}) {
  const view = (params: EditorRouteParams) => (
    <PhoneWindow>
      <MedicineEditor params={{ id: 'cab_paracetamol', ...params }} />
    </PhoneWindow>
  );
  const { rerender } = render(view(first));
  return { returnWith: (params: EditorRouteParams) => rerender(view(params)) };
}

const field = (testID: string) => screen.getByTestId<HTMLInputElement>(testID);
const type = (testID: string, value: string) => fireEvent.change(field(testID), { target: { value } });

it('keeps what was typed while the medicine changes, and writes each scan over it once', () => {
  const { returnWith } = openEditor();
  type('medicine-name', 'Panadol');
  keep([aMedicine({ name: 'Paracetamol forte', remainingUnits: 29 })]);
  expect(field('medicine-name').value).toBe('Panadol');
  expect(field('medicine-remaining').value).toBe('29');

  const scan = { fromScan: '1', prefillName: 'Efferalgan', prefillPackSize: '' };
  returnWith(scan);
  expect(field('medicine-name').value).toBe('Efferalgan');
  expect(field('medicine-pack-size').value).toBe('30');
  type('medicine-name', 'Efferalgan UPSA');
  returnWith(scan);
  expect(field('medicine-name').value).toBe('Efferalgan UPSA');
  returnWith({ ...scan, prefillName: 'Dafalgan' });
  expect(field('medicine-name').value).toBe('Dafalgan');
});

it('becomes the form of a new medicine when the one being restocked is gone', async () => {
  openEditor({ mode: 'replenish' });
  type('restock-pack-size', '20');
  keep([]);
  expect(screen.getByRole('heading', { name: 'New medicine' })).toBeTruthy();
  expect(field('medicine-pack-size').value).toBe('20');
  await act(async () => fireEvent.click(field('medicine-save')));
  expect(upsertCabinetMedicine).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ id: expect.not.stringMatching('cab_paracetamol'), name: 'Paracetamol' }),
  );
});

it('saves once however often it is pressed, and stays open as filled when that fails', async () => {
  openEditor();
  type('medicine-note', 'Top shelf');
  upsertCabinetMedicine.mockResolvedValueOnce('');
  const press = () => act(async () => fireEvent.click(field('medicine-save')));
  await press();
  upsertCabinetMedicine.mockRejectedValueOnce(new Error('disk full'));
  await press();
  expect(screen.getByRole('alert').textContent).toBe('Could not complete the action');
  expect(field('medicine-note').value).toBe('Top shelf');
  expect(router.back).not.toHaveBeenCalled();

  upsertCabinetMedicine.mockClear();
  await act(async () => {
    fireEvent.click(field('medicine-save'));
    fireEvent.click(field('medicine-save'));
  });
  expect(upsertCabinetMedicine).toHaveBeenCalledOnce();
  expect(router.back).toHaveBeenCalledOnce();
  expect(screen.queryByRole('alert')).toBeNull();
});
