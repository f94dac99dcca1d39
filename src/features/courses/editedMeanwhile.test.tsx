import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, it, vi } from 'vitest';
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

beforeEach(() => {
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
