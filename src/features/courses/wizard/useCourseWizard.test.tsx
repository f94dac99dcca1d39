import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMedicine, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { useCourseWizard } from './useCourseWizard';

vi.mock('expo-router', () => ({
  router: {},
  useNavigation: () => ({}),
  useLocalSearchParams: () => ({ draftId: 'draft_1' }),
}));

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-07T23:50:00') }));
afterEach(() => void vi.useRealTimers());

function resume(startDateIso: string) {
  const draft = { draftId: 'draft_1', accountId: 'local', title: 'Amoxicillin' };
  const updatedAtMs = new Date('2025-03-03T21:00:00').getTime();
  useKalvioStore.setState({
    drafts: [{ ...draft, updatedAtMs, payloadJson: JSON.stringify({ startDateIso, durationPreset: '5' }) }],
  });
  const { result } = renderHook(() => useCourseWizard());
  return () => [result.current.form.startDateIso, result.current.values.calculatedEndDateIso];
}

it('a course that was to begin today has all its days, whenever its draft is taken up and over midnight', () => {
  const dates = resume('2025-03-03');
  expect(dates()).toEqual(['2025-03-07', '2025-03-11']);
  act(() => vi.advanceTimersByTime(20 * 60_000));
  expect(dates()).toEqual(['2025-03-08', '2025-03-12']);
});

it('a course begins on the day that was chosen', () => {
  expect(resume('2025-03-01')()).toEqual(['2025-03-01', '2025-03-05']);
  expect(resume('2025-03-10')()).toEqual(['2025-03-10', '2025-03-14']);
});

it.each([
  ['SYRUP', { cabinetMedicineId: null, autoAddToCabinet: true, doseUnit: 'ML', remainingUnits: '100' }],
  ['SUPPOSITORY', { cabinetMedicineId: null, autoAddToCabinet: true, remainingUnits: '10' }],
  ['TABLET', { cabinetMedicineId: aMedicine().id, remainingUnits: '20' }],
] as const)(
  'a course chosen from the tablets at home draws on them only as tablets: %s',
  (form, expected) => {
    const tablets = aMedicine({ remainingUnits: 20 });
    useKalvioStore.setState({ drafts: [], snapshot: aSnapshot({ cabinetMedicines: [tablets] }) });
    const { result } = renderHook(() => useCourseWizard());
    act(() => result.current.applyCabinetMedicine(tablets));
    act(() => result.current.editMedicine());
    act(() => result.current.handleSelectForm(form));
    expect(result.current.form).toMatchObject({ name: 'Paracetamol', form, ...expected });
  },
);
