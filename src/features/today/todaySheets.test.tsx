import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { aCourse, aSlot } from '../../../tests/fixtures/smallFamily';
import { TodayQuickActionsSheet } from './TodayQuickActionsSheet';
import { TodaySnoozeSheet } from './timeline/TodaySnoozeSheet';
import { listMonthDays } from './week/monthGrid';
import { TodayMonthCalendarModal } from './week/TodayMonthCalendarModal';

const TODAY = '2026-10-07';

beforeEach(() => {
  void syncI18nLocale('en');
  vi.useFakeTimers({ now: new Date(`${TODAY}T23:55`), toFake: ['Date'] });
});
afterEach(() => void vi.useRealTimers());

function renderOnScreen(sheet: ReactNode) {
  return render(sheet, { wrapper: PhoneWindow });
}

/** Tells the order in which a sheet calls back. */
function recorder() {
  const calls: unknown[][] = [];
  const record =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args]);
  return { calls, record };
}

describe('TodaySnoozeSheet', () => {
  function renderSheet(snoozeSlotId: string | null) {
    const { calls, record } = recorder();
    renderOnScreen(
      <TodaySnoozeSheet
        snoozeSlotId={snoozeSlotId}
        intakeSlots={[aSlot({ id: 'late', dateIso: TODAY, scheduledTimeIso: '23:50', status: 'DUE' })]}
        medsById={new Map([['course_paracetamol', aCourse()]])}
        today={TODAY}
        nowTime="23:55"
        onReschedule={record('reschedule')}
        onOpenDetails={record('details')}
        onClose={record('close')}
      />,
    );
    return calls;
  }

  it('says which intake it is, and puts it off past midnight after it has closed', () => {
    const calls = renderSheet('late');
    expect(screen.getByText('Currently scheduled for 23:50')).toBeTruthy();
    fireEvent.click(screen.getByRole('button', { name: '+15 min, tomorrow 00:10' }));
    expect(calls).toEqual([['close'], ['reschedule', 'late', '00:10', '2026-10-08']]);
  });

  it('leads on to the details for any other time', () => {
    const calls = renderSheet('late');
    fireEvent.click(screen.getByRole('button', { name: 'Choose custom time in details' }));
    expect(calls).toEqual([['close'], ['details', 'late']]);
  });

  it('still offers times from now for an intake that has gone, and is closed without one', () => {
    renderSheet('gone');
    expect(screen.queryByText('Paracetamol')).toBeNull();
    expect(screen.getByRole('button', { name: '+1 hour, tomorrow 00:55' })).toBeTruthy();
    renderSheet(null);
    expect(screen.getAllByRole('dialog')).toHaveLength(1);
  });
});

test('the calendar chooses a date, then closes', () => {
  const { calls, record } = recorder();
  const monthCursor = { year: 2028, month: 2 };
  renderOnScreen(
    <TodayMonthCalendarModal
      visible
      monthCursor={monthCursor}
      monthDays={listMonthDays(monthCursor)}
      selectedDateIso="2028-02-01"
      onShiftMonth={record('shift')}
      onSelectDate={record('select')}
      onClose={record('close')}
    />,
  );
  expect(screen.getByRole('dialog', { name: 'February 2028' })).toBeTruthy();
  expect(screen.getByRole('button', { pressed: true }).getAttribute('aria-label')).toBe('Tue, Feb 1');
  fireEvent.click(screen.getByRole('button', { name: 'Previous month' }));
  fireEvent.click(screen.getByRole('button', { name: 'Next month' }));
  fireEvent.click(screen.getByRole('button', { name: 'Tue, Feb 29' }));
  expect(calls).toEqual([['shift', -1], ['shift', 1], ['select', '2028-02-29'], ['close']]);
});

it.each([
  ['Add medication course', 'course'],
  ['Scan medicine box', 'scan'],
  ['New care event', 'event'],
  ['History & doctor report', 'history'],
])('closes before "%s" opens its screen', (label, opened) => {
  const { calls, record } = recorder();
  renderOnScreen(
    <TodayQuickActionsSheet
      visible
      onClose={record('close')}
      onNewCourse={record('course')}
      onScan={record('scan')}
      onNewCareEvent={record('event')}
      onHistory={record('history')}
    />,
  );
  fireEvent.click(screen.getByRole('button', { name: label }));
  expect(calls).toEqual([['close'], [opened]]);
});
