import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { Course } from '@/domain/records/course';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { CourseDetailScreen } from './CourseDetailScreen';
import { IntakeDetailScreen } from './IntakeDetailScreen';

/* Both pages lead to the advanced editor and are still there when it closes. */

const slot = aSlot();
const route = vi.hoisted(() => ({ id: '' }));
vi.mock('expo-router', () => ({
  router: { canGoBack: () => true, back: () => {} },
  useLocalSearchParams: () => route,
  useNavigation: () => ({ isFocused: () => true }),
}));

const updateCourse = vi.fn(async () => {});
const markSlotTaken = vi.fn(async () => {});
const store = (course: Course) =>
  useKalvioStore.setState({
    snapshot: aSnapshot({ medications: [course], intakeSlots: [slot] }),
    updateCourse,
    markSlotTaken,
  });
const open = (page: ReactNode) =>
  render(
    <SafeAreaProvider
      initialMetrics={{
        frame: { x: 0, y: 0, width: 412, height: 900 },
        insets: { top: 0, right: 0, bottom: 0, left: 0 },
      }}
    >
      {page}
    </SafeAreaProvider>,
  );

afterEach(() => {
  vi.useRealTimers();
});
beforeEach(() => {
  updateCourse.mockClear();
  syncI18nLocale('en');
  store(aCourse());
});

it('the page of a course saves what was typed there, with the times that the editor has set', async () => {
  route.id = aCourse().id;
  open(<CourseDetailScreen />);
  fireEvent.change(screen.getByLabelText(/^Dosage/), { target: { value: '2' } });
  const schedule: Course['schedule'] = { kind: 'DAILY', daysOfWeek: [1], times: ['21:00'] };
  act(() => store(aCourse({ schedule })));

  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Apply to future' })));
  expect(updateCourse).toHaveBeenCalledWith(expect.objectContaining({ doseAmount: 2, schedule }), undefined);
});

it('a further change that is planned joins the one before', async () => {
  route.id = aCourse().id;
  const { schedule, unitsPerIntake } = aCourse();
  const effectiveDateIso = addDays(todayIso(), 9);
  const pendingUpdate = { effectiveDateIso, doseAmount: 5, unitsPerIntake, schedule };
  store(aCourse({ pendingUpdate }));
  open(<CourseDetailScreen />);
  fireEvent.click(screen.getByRole('tab', { name: 'From date' }));
  await act(async () => fireEvent.click(screen.getByRole('button', { name: /^Apply from/ })));
  expect(updateCourse).toHaveBeenCalledWith(expect.objectContaining({ doseAmount: 5 }), { effectiveDateIso });
});

it('a planned change of which only the date is changed is brought forward', async () => {
  route.id = aCourse().id;
  const { schedule, unitsPerIntake } = aCourse();
  const [earlier, planned] = [8, 9].map((days) => addDays(todayIso(), days));
  const pendingUpdate = { effectiveDateIso: planned, doseAmount: 5, unitsPerIntake, schedule };
  store(aCourse({ pendingUpdate }));
  open(<CourseDetailScreen />);
  fireEvent.click(screen.getByRole('tab', { name: 'From date' }));
  fireEvent.click(screen.getByTestId('course-effective-date-btn'));
  fireEvent.change(screen.getByDisplayValue(planned), { target: { value: earlier } });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '✓' })));
  await act(async () => fireEvent.click(screen.getByRole('button', { name: /^Apply from/ })));
  expect(updateCourse).toHaveBeenCalledWith(expect.objectContaining({ doseAmount: 5 }), {
    effectiveDateIso: earlier,
  });
});

it.each([
  ['course', null],
  ['course, though one that is replaced would have kept it going', { ...aCourse(), endDateIso: null }],
])('promises no change that would begin after the last day of the %s', (_case, planned) => {
  route.id = aCourse().id;
  const pendingUpdate = planned && { ...planned, effectiveDateIso: addDays(todayIso(), 5) };
  store(aCourse({ endDateIso: addDays(todayIso(), 4), pendingUpdate }));
  open(<CourseDetailScreen />);
  fireEvent.click(screen.getByRole('tab', { name: 'From date' }));
  screen.getByText('Completed');
  fireEvent.click(screen.getByRole('button', { name: /^Apply from/ }));
  expect(updateCourse).not.toHaveBeenCalled();
});

it('saves at once when a paused course is to go on', async () => {
  route.id = aCourse().id;
  const setCourseStatus = vi.fn(async () => {});
  useKalvioStore.setState({ setCourseStatus });
  store(aCourse({ status: 'PAUSED', autoResumeDateIso: addDays(todayIso(), 3) }));
  open(<CourseDetailScreen />);
  fireEvent.click(screen.getByRole('tab', { name: /^Pause/ }));
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Clear date' })));
  expect(setCourseStatus).toHaveBeenCalledExactlyOnceWith(route.id, 'PAUSED', { autoResumeDateIso: null });
});

it('an intake is taken with the dose that the editor has set', async () => {
  route.id = slot.id;
  open(<IntakeDetailScreen />);
  act(() => store(aCourse({ doseAmount: 2 })));
  await act(async () => fireEvent.click(screen.getByTestId('intake-mark-taken-btn')));
  expect(markSlotTaken).toHaveBeenCalledWith(slot.id, expect.objectContaining({ actualDoseAmount: 2 }));
});

it('an intake that somebody else marks while a dose is typed shows the one that was given', () => {
  route.id = slot.id;
  open(<IntakeDetailScreen />);
  fireEvent.click(screen.getByRole('button', { name: 'Edit time / dose' }));
  fireEvent.change(screen.getByLabelText(/^Amount/), { target: { value: '3' } });
  const intakeSlots = [{ ...slot, status: 'TAKEN' as const, actualDoseAmount: 2 }];
  act(() => useKalvioStore.setState({ snapshot: aSnapshot({ medications: [aCourse()], intakeSlots }) }));
  screen.getByText(/^2 tab\. · /);
});

it('an intake whose page was opened before it was given has the time at which it was', async () => {
  vi.useFakeTimers({ now: new Date(`${slot.dateIso}T07:50`) });
  route.id = slot.id;
  open(<IntakeDetailScreen />);
  act(() => vi.advanceTimersByTime(25 * 60_000));
  await act(async () => fireEvent.click(screen.getByTestId('intake-mark-taken-btn')));
  expect(markSlotTaken).toHaveBeenLastCalledWith(slot.id, expect.objectContaining({ takenAtIso: '08:15' }));
});

it('the pill of the late evening that is put off past midnight rings in the coming night', async () => {
  vi.useFakeTimers({ now: new Date(`${slot.dateIso}T23:20`), toFake: ['Date'] });
  const pill = aSlot({ scheduledTimeIso: '23:00', status: 'DUE' });
  route.id = pill.id;
  const rescheduleSlot = vi.fn(async () => {});
  const snapshot = aSnapshot({ medications: [aCourse()], intakeSlots: [pill] });
  useKalvioStore.setState({ snapshot, rescheduleSlot });
  open(<IntakeDetailScreen />);
  fireEvent.click(screen.getByRole('button', { name: 'Other time' }));
  fireEvent.click(screen.getByTestId('intake-reschedule-time-btn'));
  fireEvent.change(screen.getByDisplayValue('23:00'), { target: { value: '00:30' } });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '✓' })));
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Save new time' })));
  expect(rescheduleSlot).toHaveBeenCalledWith(pill.id, '00:30', addDays(slot.dateIso, 1));
});

it('who pauses the course of somebody else reads that it is paused for all', () => {
  route.id = aCourse().id;
  store(aCourse({ memberId: 'member_mila' }));
  open(<CourseDetailScreen />);
  fireEvent.click(screen.getByRole('tab', { name: 'Pause / Resume' }));
  expect(screen.getByText(/applies to the whole family/)).toBeDefined();
});
