import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { damagedCopies } from '../../../tests/fixtures/damagedCopies';
import { ScheduleItemCard, type ScheduleItemCardProps } from './ScheduleItemCard';

vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

beforeEach(() => void syncI18nLocale('en'));

const intake: ScheduleItemCardProps = {
  timeLabel: '08:00',
  medicationName: 'Magnesium',
  doseLabel: '1 tablet',
  mealLabel: '',
  courseMeta: 'until 5 Mar',
  memberName: 'Anna',
  form: 'TABLET',
  status: 'DUE',
  testID: 'slot-card-s1',
};
const all = { onMarkTaken() {}, onReschedule() {}, onSkip() {}, onRemind() {}, onUndo() {} };

function buttonsOf(props: Partial<ScheduleItemCardProps>) {
  const { unmount } = render(<ScheduleItemCard {...intake} {...props} />);
  const names = screen.queryAllByRole('button').map((button) => button.getAttribute('aria-label'));
  unmount();
  return names;
}

it.each<[string, Partial<ScheduleItemCardProps>, string[]]>([
  ['DUE', all, ['Taken', 'Snooze intake', 'Skip']],
  ['snoozed', all, ['Taken', 'Snooze intake', 'Skip']],
  ['MISSED', all, ['Taken', 'Remind']],
  ['PRN', all, ['Taken']],
  ['TAKEN', all, ['Undo intake']],
  ['TAKEN', {}, []],
  ['DUE', { onRemind() {} }, ['Remind']],
  ['DUE', { ...all, markActionLabel: 'Gave to Misha' }, ['Gave to Misha', 'Snooze intake', 'Skip']],
  ['DUE', { ...all, markActionLabel: '' }, ['Taken', 'Snooze intake', 'Skip']],
])('an intake that is %s offers what its status and its viewer allow', (status, callbacks, names) => {
  expect(buttonsOf({ ...callbacks, status })).toEqual(names.map((name) => `${name}, Magnesium`));
});

it('shows an intake whatever its record holds as status and form', () => {
  for (const damaged of damagedCopies({ status: 'DUE', form: 'TABLET' })) {
    const { unmount } = render(<ScheduleItemCard {...intake} {...damaged} />);
    expect(screen.getByText('Magnesium')).toBeTruthy();
    unmount();
  }
});

describe('a press', () => {
  const calls: string[] = [];
  const call = (name: string) => () => void calls.push(name);
  beforeEach(() => void calls.splice(0));
  const callbacks = {
    onPress: call('open'),
    onMarkTaken: call('take'),
    onReschedule: call('snooze'),
    onSkip: call('skip'),
    onUndo: call('undo'),
  };

  it('on a button does only what the button says', () => {
    render(<ScheduleItemCard {...intake} {...callbacks} />);
    fireEvent.click(screen.getByTestId('slot-card-s1-take-btn'));
    fireEvent.click(screen.getByTestId('slot-card-s1-snooze-btn'));
    fireEvent.click(screen.getByTestId('slot-card-s1-skip-btn'));
    fireEvent.click(screen.getByText('Magnesium'));
    expect(calls).toEqual(['take', 'snooze', 'skip', 'open']);
  });

  it('on "undo" takes back the intake without opening it', () => {
    render(<ScheduleItemCard {...intake} {...callbacks} status="TAKEN" takenAtTime="08:15" />);
    fireEvent.click(screen.getByRole('button', { name: 'Undo intake, Magnesium' }));
    fireEvent.click(screen.getByText('Magnesium'));
    fireEvent.click(screen.getByText('Taken 08:15'));
    expect(calls).toEqual(['undo', 'open', 'open']);
  });
});

it('says whose intake it is, and joins only the details there are', () => {
  const { rerender } = render(<ScheduleItemCard {...intake} isPrivate dependentLabel="pet" />);
  expect(screen.getByText('· Anna')).toBeTruthy();
  expect(screen.getByText('1 tablet · until 5 Mar')).toBeTruthy();
  expect(screen.getByText('Private')).toBeTruthy();
  expect(screen.queryByText('pet')).toBeNull();
  rerender(<ScheduleItemCard {...intake} memberDisplayMode="AVATAR_ONLY" />);
  expect(screen.queryByText('· Anna')).toBeNull();
  expect(screen.getByRole('img', { name: 'Anna' })).toBeTruthy();
});

it('says at what time an intake was taken, also where the whole date is stored', () => {
  render(<ScheduleItemCard {...intake} status="TAKEN" takenAtTime="2025-03-05T08:15:00" />);
  expect(screen.getByText('Taken 08:15')).toBeTruthy();
});
