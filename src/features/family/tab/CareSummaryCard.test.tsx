import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import { computeFamilyOrvane } from '@/domain/members/familyCare';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aMember, aSlot, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { CareSummaryCard } from './CareSummaryCard';

vi.mock('expo-router', () => ({ router: { push: () => {}, navigate: () => {} } }));

it('leads to the doses of today that it speaks of, whichever day was looked at before', () => {
  syncI18nLocale('en');
  const today = todayIso();
  const snapshot = aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot({ dateIso: today })] });
  useKalvioStore.setState({ snapshot, selectedDateIso: addDays(today, 1) });
  render(<CareSummaryCard summary={computeFamilyOrvane(snapshot, aMember(), today, '12:00')} />);
  fireEvent.click(screen.getByRole('button', { name: 'View doses' }));
  expect(useKalvioStore.getState()).toMatchObject({
    selectedDateIso: today,
    todayQuickFilter: aMember().id,
  });
});
