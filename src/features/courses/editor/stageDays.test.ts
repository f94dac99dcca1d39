import { expect, test } from 'vitest';
import { addDays } from '@/core/dates';
import type { Course, CycleSchedule, DailySchedule, TitrationStep } from '@/domain/records/course';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { aCourse, aSlot, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { advancedEditOf, applyAdvancedEdit, type StageRow, withAddedStage } from './advancedEdit';
import { stageDays, stagesBeginOn } from './stageDays';

const DAYS = 40;
const on = (day: number) => addDays(FIRST_DAY, day);

type Stages = Array<[doseAmount: number, durationValue: number]>;
const stages = (list: Stages, isCycles = false): TitrationStep[] =>
  list.map(([doseAmount, durationValue]) => ({ doseAmount, durationValue, isCycles }));
const rows = (...list: Stages): StageRow[] =>
  list.map(([dose, days]) => ({ doseText: `${dose}`, durationText: `${days}`, isCycles: false }));

const daily = (titrationSteps?: TitrationStep[]): DailySchedule => ({
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times: ['08:00'],
  ...(titrationSteps && { titrationSteps }),
});
const inCycles = (titrationSteps: TitrationStep[]): CycleSchedule => ({
  kind: 'COURSE',
  takeDays: 5,
  pauseDays: 2,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['08:00'],
  titrationSteps,
});
const prednisolone = (schedule: Course['schedule'], overrides: Partial<Course> = {}) =>
  aCourse({ doseAmount: 40, doseUnit: 'MG', schedule, ...overrides });

/** The doses of the days from the first one on, as in "40×10 30×5 10×25". */
function dosesOf(course: Course): string {
  const runs: Array<[dose: number, days: number]> = [];
  for (let day = 0; day < DAYS; day++) {
    const dose = effectiveDoseForDate(course, on(day), '08:00');
    const run = runs.at(-1);
    if (run?.[0] === dose) run[1] += 1;
    else runs.push([dose, 1]);
  }
  return runs.map(([dose, days]) => `${dose}×${days}`).join(' ');
}

function edited(course: Course, day: number, change: (shown: StageRow[]) => StageRow[]): Course {
  const edit = advancedEditOf(course, '', 'en', on(day));
  return applyAdvancedEdit(course, { ...edit, stages: change(edit.stages) }, []);
}

const TAPER = stages([
  [40, 7],
  [20, 7],
  [10, 7],
]);
const withoutFirst = (shown: StageRow[]) => shown.slice(1);

test.each<
  [name: string, course: Course, day: number, change: (shown: StageRow[]) => StageRow[], doses: string]
>([
  [
    'ordered after ten days',
    prednisolone(daily()),
    10,
    () => rows([30, 5], [20, 5], [10, 5]),
    '40×10 30×5 20×5 10×20',
  ],
  ['ordered in a cycle', prednisolone(inCycles([])), 7, () => rows([30, 7], [20, 7]), '40×7 30×7 20×26'],
  [
    'of a course still to come',
    prednisolone(daily(), { startDateIso: on(3) }),
    0,
    () => rows([30, 5], [20, 5]),
    '40×3 30×5 20×32',
  ],
  ['whose finished stages are gone', prednisolone(daily(TAPER)), 9, withoutFirst, '40×7 20×2 10×31'],
  [
    'whose running stage is shortened',
    prednisolone(daily(TAPER)),
    9,
    ([, ...rest]) => [...rows([20, 1]), ...rest],
    '40×7 20×3 10×30',
  ],
  [
    'whose running stage is raised',
    prednisolone(daily(TAPER)),
    9,
    ([, ...rest]) => [...rows([25, 5]), ...rest],
    '40×7 20×2 25×5 10×26',
  ],
  [
    'that is over, and goes on',
    prednisolone(daily(TAPER)),
    25,
    (shown) => [...shown, ...rows([5, 7])],
    '40×7 20×7 10×18 5×8',
  ],
  [
    'in cycles, without the running one',
    prednisolone(
      inCycles(
        stages(
          [
            [40, 1],
            [20, 2],
            [10, 1],
          ],
          true,
        ),
      ),
    ),
    8,
    withoutFirst,
    '40×7 10×33',
  ],
])('a taper %s', (_name, course, day, change, doses) => {
  expect(dosesOf(edited(course, day, change))).toBe(doses);
});

test('a taper edited on two days keeps what has passed; untouched, it stays as it is stored', () => {
  const ordered = edited(prednisolone(daily()), 10, () => rows([30, 5], [20, 5], [10, 5]));
  const raised = edited(ordered, 17, ([, last]) => [...rows([25, 3]), last]);
  expect(dosesOf(raised)).toBe('40×10 30×5 20×2 25×3 10×20');
  for (const course of [
    ordered,
    raised,
    prednisolone(
      inCycles(
        stages(
          [
            [40, 1],
            [20, 2],
          ],
          true,
        ),
      ),
    ),
  ]) {
    for (let day = 0; day < DAYS; day++) expect(edited(course, day, (shown) => shown)).toEqual(course);
  }
});

test('a course lasts as long as the taper that is ordered at its end, and no longer than before otherwise', () => {
  const tenDays = prednisolone(daily(), { endDateIso: on(9) });
  const doses = [0, 9].map((day) => aSlot({ dateIso: on(day), status: 'TAKEN' }));
  expect(stagesBeginOn(tenDays, doses, on(9))).toBe(on(10));
  const taper = () => rows([30, 5], [20, 5], [10, 5]);
  expect(edited(tenDays, 10, taper)).toMatchObject({ endDateIso: on(24) });
  expect(edited({ ...tenDays, endDateIso: on(30) }, 10, taper)).toMatchObject({ endDateIso: on(30) });

  const cutShort = prednisolone(daily(TAPER), { endDateIso: on(17) });
  const lower = (shown: StageRow[]) => shown.map((stage) => ({ ...stage, doseText: '5' }));
  expect(edited(cutShort, 9, lower)).toMatchObject({ endDateIso: on(17) });
});

test('a long taper of which one dose is left goes on, and ends as before while two are', () => {
  const fourWeeks = prednisolone(daily([...TAPER, ...stages([[5, 7]])]), { endDateIso: on(27) });
  const keeping = (count: number) => edited(fourWeeks, 9, (shown) => shown.slice(0, count)).endDateIso;
  expect([0, 1, 2, 3].map(keeping)).toEqual([null, null, on(27), on(27)]);
  expect(edited(fourWeeks, 25, (shown) => shown).endDateIso).toBe(on(27));
  expect(edited(fourWeeks, 25, () => rows([5, 9])).endDateIso).toBe(on(33));
  // Whoever says for how many days a higher last dose is taken does not hold it.
  expect(edited(fourWeeks, 25, () => rows([10, 3])).endDateIso).toBe(on(27));
});

test('without its last stage a course goes on at the dose that it has reached', () => {
  const course = edited(prednisolone(daily(TAPER), { unitsPerIntake: 4 }), 16, () => []);
  expect(course).toMatchObject({ doseAmount: 10, unitsPerIntake: 1, schedule: daily() });
  expect(course.schedule).not.toHaveProperty('slotDoses');
});

test('stages begin with the next intake: not in a pause, and not on a day whose doses are all taken', () => {
  const twice = prednisolone({ ...daily(), times: ['08:00', '20:00'] });
  const taken = { dateIso: on(4), status: 'TAKEN' as const };
  const [morning, evening] = [aSlot(taken), aSlot({ ...taken, scheduledTimeIso: '20:00' })];
  expect(stagesBeginOn(twice, [morning], on(4))).toBe(on(4));
  expect(stagesBeginOn(twice, [morning, evening], on(4))).toBe(on(5));
  expect(stagesBeginOn(prednisolone(inCycles([]), { status: 'PAUSED' }), [], on(5))).toBe(on(7));
  const untilNinth = { ...twice, status: 'PAUSED' as const, autoResumeDateIso: on(9) };
  expect(stagesBeginOn(untilNinth, [morning], on(4))).toBe(on(9));
  expect(stagesBeginOn({ ...twice, startDateIso: on(9) }, [], on(4))).toBe(on(9));
});

test('stages in days follow each other, whatever stages in cycles stand between', () => {
  const steps = [...stages([[1, 7]]), ...stages([[1, 2]], true), ...stages([[1, 3]])];
  expect(stageDays(steps)).toEqual([{ start: 1, end: 7 }, null, { start: 8, end: 10 }]);
});

test('a stage that is added counts as the one before it does', () => {
  const course = prednisolone(inCycles([]));
  const cycles = { doseText: '20', durationText: '2', isCycles: true };
  expect(withAddedStage([cycles], course, 'en')[1]).toMatchObject({ durationText: '1', isCycles: true });
});
