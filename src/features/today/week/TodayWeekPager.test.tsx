import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { TodayWeekPager } from './TodayWeekPager';

const TODAY = '2026-10-07';

beforeEach(() => {
  void syncI18nLocale('en');
  vi.useFakeTimers({ now: new Date(`${TODAY}T10:00`) });
});
afterEach(() => void vi.useRealTimers());

interface ScreenProps {
  firstDate: string;
  onChoose: (dateIso: string) => void;
}

function Screen({ firstDate, onChoose }: ScreenProps) {
  const [selected, setSelected] = useState(firstDate);
  return (
    <TodayWeekPager
      selectedDateIso={selected}
      today={TODAY}
      intakeSlots={[]}
      medsById={new Map()}
      membersById={new Map()}
      currentUser={undefined}
      shownMemberIds={new Set()}
      onSelectDate={(date) => {
        onChoose(date);
        setSelected(date);
      }}
      onOpenMonth={() => {}}
    />
  );
}

function renderPager(firstDate: string) {
  const chosen = vi.fn<ScreenProps['onChoose']>();
  return { chosen, ...render(<Screen firstDate={firstDate} onChoose={chosen} />) };
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const slideOut = () => act(() => vi.advanceTimersByTime(135));

it('shows the week from Monday, tells which day is chosen, and chooses another at once', () => {
  const { chosen } = renderPager('2026-10-11');
  const days = screen.getAllByTestId(/^date-pager-/);
  expect(days[0].getAttribute('data-testid')).toBe('date-pager-2026-10-05');
  expect(days).toHaveLength(7);
  expect(days[6].getAttribute('aria-pressed')).toBe('true');

  press('Tue, Oct 6');
  expect(chosen.mock.calls).toEqual([['2026-10-06']]);
});

it('turns by one week for two quick presses, and by none after it has gone', () => {
  const { chosen, unmount } = renderPager(TODAY);
  press('Next week');
  press('Next week');
  slideOut();
  expect(chosen.mock.calls).toEqual([['2026-10-14']]);

  press('Next week');
  unmount();
  slideOut();
  expect(chosen).toHaveBeenCalledTimes(1);
});

it('goes back to today in one slide, within its week at once, and to the new day after midnight', () => {
  const { chosen } = renderPager('2026-08-30');
  press('Today');
  expect(chosen).not.toHaveBeenCalled();
  slideOut();
  expect(chosen).toHaveBeenLastCalledWith(TODAY);

  press('Today');
  slideOut();
  expect(chosen).toHaveBeenCalledTimes(1);

  vi.setSystemTime(new Date('2026-10-08T00:01'));
  press('Today');
  expect(chosen).toHaveBeenLastCalledWith('2026-10-08');
});
