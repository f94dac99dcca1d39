import { fireEvent, render, screen, within } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { SlotStatus } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMedicine, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { groupDaySlots } from '../todayDay';
import { TodayTimelineColumn } from './TodayTimelineColumn';

beforeEach(() => void syncI18nLocale('en'));

const TODAY = '2025-03-05';
const anna = aMember({ id: 'anna', name: 'Anna' });
const peter = aMember({ id: 'peter', name: 'Peter', role: 'HELPER' });
const tom = aMember({ id: 'tom', name: 'Tom Smith', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
const everyone = [anna, peter, tom];

interface Day {
  slots?: IntakeSlot[];
  courses?: Course[];
  prnCourses?: Course[];
  careEvents?: CareEvent[];
  medicines?: CabinetMedicine[];
  viewer?: FamilyMember;
  nowTime?: string;
}

function show({
  slots = [],
  courses = [],
  prnCourses = [],
  careEvents = [],
  medicines = [],
  viewer = anna,
  nowTime = '12:00',
}: Day) {
  const handlers = {
    onSelectSlot: vi.fn(),
    onMarkTaken: vi.fn(),
    onSnooze: vi.fn(),
    onSkip: vi.fn(),
    onUndo: vi.fn(),
    onRemind: vi.fn(),
    onLogPrn: vi.fn(),
    onToggleCareEventDone: vi.fn(),
    onOpenCareEvent: vi.fn(),
    onAddCareEvent: vi.fn(),
    onAddCourse: vi.fn(),
  };
  render(
    <TodayTimelineColumn
      {...handlers}
      daySlots={slots}
      dayKey={TODAY}
      grouped={groupDaySlots(slots)}
      prnCourses={prnCourses}
      dayCareEvents={careEvents}
      allIntakeSlots={slots}
      medications={courses}
      cabinetMedicines={medicines}
      medsById={new Map(courses.map((course) => [course.id, course]))}
      membersById={new Map(everyone.map((member) => [member.id, member]))}
      currentUser={viewer}
      memberNameDisplayMode="FULL"
      prnDateIso={TODAY}
      today={TODAY}
      nowTime={nowTime}
      isExpanded={false}
      inspectedSlotId={null}
      lastTakenAnimation={null}
    />,
  );
  return handlers;
}

const buttons = (testId: string) =>
  within(screen.getByTestId(testId))
    .getAllByRole('button')
    .map((button) => button.getAttribute('aria-label') ?? '(card)');

describe('an intake', () => {
  it.each<[string, SlotStatus, string[]]>([
    ['anna', 'DUE', ['Taken', 'Snooze intake', 'Skip']],
    ['anna', 'MISSED', ['Taken']],
    ['anna', 'TAKEN', ['Undo intake']],
    ['tom', 'UPCOMING', ['For Tom', 'Snooze intake', 'Skip']],
    ['peter', 'UPCOMING', ['Remind']],
    ['peter', 'MISSED', ['Remind']],
    ['peter', 'TAKEN', []],
  ])('of %s that is %s offers the viewer %j', (memberId, status, expected) => {
    const slot = aSlot({ id: 'slot', medicationId: 'course', memberId, dateIso: TODAY, status });
    show({ slots: [slot], courses: [aCourse({ id: 'course', memberId })] });
    expect(buttons('slot-card-slot')).toEqual(['(card)', ...expected.map((name) => `${name}, Paracetamol`)]);
  });

  it('of a deleted course has no card, but is counted', () => {
    show({ slots: [aSlot({ id: 'slot', dateIso: TODAY, status: 'TAKEN' })] });
    expect(screen.getByText('1 event')).toBeTruthy();
    expect(screen.queryByTestId('slot-card-slot')).toBeNull();
  });

  it('of today that is still open says which pill of the pack comes next', () => {
    const pill = aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 28, remainingUnits: 20 });
    const slots = [
      aSlot({ id: 'taken', dateIso: TODAY, status: 'TAKEN' }),
      aSlot({ id: 'open', dateIso: TODAY }),
      aSlot({ id: 'tomorrow', dateIso: '2025-03-06' }),
    ];
    show({ slots, courses: [aCourse()], medicines: [pill] });
    const shown = screen.getAllByText(/Pack · 9\/28/);
    expect(shown).toHaveLength(1);
    expect(screen.getByTestId('slot-card-open').contains(shown[0])).toBe(true);
  });

  it('asks its member by name for the medicine', () => {
    const slot = aSlot({ id: 'slot', medicationId: 'course', memberId: 'peter', dateIso: TODAY });
    const { onRemind } = show({ slots: [slot], courses: [aCourse({ id: 'course', memberId: 'peter' })] });
    fireEvent.click(screen.getByRole('button', { name: 'Remind, Paracetamol' }));
    expect(onRemind).toHaveBeenCalledExactlyOnceWith({
      targetMemberName: 'Peter',
      medicationName: 'Paracetamol',
      slotId: 'slot',
    });
  });
});

it('a long day is all there in the end', async () => {
  const slots = Array.from({ length: 40 }, (_, index) => aSlot({ id: `${index}`, medicationId: 'course' }));
  show({ slots, courses: [aCourse({ id: 'course' })] });
  expect(await screen.findByTestId('slot-card-39')).toBeTruthy();
});

describe('an as-needed course', () => {
  const course = aCourse({
    id: 'prn',
    memberId: 'anna',
    schedule: { kind: 'PRN', maxPerDay: 2, minIntervalHours: 4 },
  });
  const taken = (time: string, dateIso = TODAY) =>
    aSlot({
      id: `${dateIso} ${time}`,
      medicationId: 'prn',
      dateIso,
      scheduledTimeIso: null,
      status: 'TAKEN',
      takenAtIso: time,
    });

  it.each<[string, IntakeSlot[], string, string | null]>([
    ['is free at first', [], '12:00', null],
    ['keeps its gap across midnight', [taken('22:00', '2025-03-04')], '01:00', 'not before 02:00'],
    ['is free again after the gap', [taken('22:00', '2025-03-04')], '02:00', null],
    ['keeps its daily limit', [taken('00:10'), taken('05:00')], '12:00', 'daily limit (2/2)'],
  ])('%s', (_case, slots, nowTime, hint) => {
    const { onLogPrn } = show({ slots, courses: [course], prnCourses: [course], nowTime });
    const card = within(screen.getByTestId('prn-card-prn'));
    if (hint) expect(card.getByText(hint)).toBeTruthy();
    fireEvent.click(card.getByRole('button', { name: 'Taken, Paracetamol' }));
    expect(onLogPrn.mock.calls).toEqual(hint ? [] : [['prn']]);
  });

  it('of a member with a device can only be reminded of', () => {
    const his = { ...course, memberId: 'peter' };
    const { onRemind } = show({ courses: [his], prnCourses: [his] });
    fireEvent.click(screen.getByRole('button', { name: 'Remind, Paracetamol' }));
    expect(onRemind).toHaveBeenCalledExactlyOnceWith({
      targetMemberName: 'Peter',
      medicationName: 'Paracetamol',
    });
  });
});

const event: CareEvent = {
  id: 'visit',
  type: 'DOCTOR_VISIT',
  title: 'Cardiologist',
  memberId: 'peter',
  responsibleId: 'anna',
  dateIso: '2025-02-28',
  timeIso: '10:00',
  repeatDays: null,
  status: 'SCHEDULED',
  updatedAtEpochMs: 0,
};

it('an overdue event says so, and whoever is responsible for it marks it', () => {
  const { onToggleCareEventDone, onOpenCareEvent } = show({
    careEvents: [event, { ...event, id: 'his own', responsibleId: 'peter' }],
  });
  expect(screen.getAllByText('Overdue (Feb 28)')).toHaveLength(2);
  fireEvent.click(screen.getByRole('button', { name: /^Mark, / }));
  expect(onToggleCareEventDone).toHaveBeenCalledExactlyOnceWith('visit');
  expect(onOpenCareEvent).not.toHaveBeenCalled();
});

it('times and titles that are no text leave the rest of the day as it is', () => {
  const noText: object = { scheduledTimeIso: {}, title: {}, timeIso: {} };
  const slots = [{ ...aSlot({ id: 'damaged' }), ...noText }, aSlot({ id: 'whole' })];
  show({ slots, courses: [aCourse()], careEvents: [{ ...event, dateIso: TODAY, ...noText }] });
  expect(screen.getByTestId('slot-card-whole')).toBeTruthy();
  expect(screen.getByRole('button', { name: /^Mark,/ })).toBeTruthy();
});

it('an empty day offers to add a course', () => {
  const { onAddCourse } = show({});
  fireEvent.click(screen.getByRole('button', { name: 'Add course' }));
  expect(onAddCourse).toHaveBeenCalledOnce();
});
