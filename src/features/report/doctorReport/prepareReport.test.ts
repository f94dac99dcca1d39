import { expect, it } from 'vitest';
import { addDays } from '@/core/dates';
import type { IntakeSlot, ScheduleConfig } from '@/domain/records/course';
import { aCourse, aMember, aSlot, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { prepareReport } from './prepareReport';

const TODAY = '2026-03-20';
const anna = aMember();
const boris = aMember({ id: 'boris', name: 'Boris', isCurrentUser: false });
const slotOf = (medicationId: string, memberId: string, daysAgo: number) =>
  aSlot({ id: `${medicationId} ${daysAgo}`, medicationId, memberId, dateIso: addDays(TODAY, -daysAgo) });
const family = aSnapshot({
  members: [anna, boris],
  medications: [
    aCourse({ id: 'own' }),
    aCourse({ id: 'shared', memberId: 'boris', status: 'ARCHIVED' }),
    aCourse({ id: 'secret', memberId: 'boris', visibility: 'PRIVATE' }),
  ],
  intakeSlots: [
    slotOf('own', anna.id, 0),
    slotOf('shared', 'boris', -1),
    slotOf('shared', 'boris', 0),
    slotOf('shared', 'boris', 7),
    slotOf('shared', 'boris', 8),
    slotOf('secret', 'boris', 0),
    { ...slotOf('shared', 'boris', 1), scheduledTimeIso: null, status: 'PRN' },
  ],
});
const report = (viewer: typeof anna, days: number) =>
  prepareReport(family, { patient: boris, viewer, untilIso: TODAY, days, locale: 'en' });

it("reports on the patient's intakes of the period, as far as the viewer may see them, and on no others", () => {
  const seenByAnna = report(anna, 7);
  expect(seenByAnna.courses.map(({ id }) => id)).toEqual(['shared']);
  expect(seenByAnna.slots.map(({ id }) => id)).toEqual(['shared 0', 'shared 7']);
  expect(seenByAnna.periodLabel).toBe('Last 7 days');
  expect(report(boris, 30).slots.map(({ id }) => id)).toEqual([
    'shared 0',
    'shared 7',
    'shared 8',
    'secret 0',
  ]);
});

it('names the dose and the day at which somebody ended a course, not those once planned', () => {
  const stage = (doseAmount: number) => ({ doseAmount, durationValue: 7, isCycles: false });
  const schedule: ScheduleConfig = {
    kind: 'DAILY',
    daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
    times: ['08:00'],
    titrationSteps: [25, 50, 100, 200].map(stage),
  };
  const rising = aCourse({
    doseUnit: 'MG',
    schedule,
    startDateIso: addDays(TODAY, -50),
    status: 'COMPLETED',
  });
  const intakeSlots = [50, 49, 41].map((daysAgo) => slotOf(rising.id, anna.id, daysAgo));
  const putOff = { ...rising, id: 'put off', startDateIso: addDays(TODAY, 2) };
  const formerly = slotOf(putOff.id, anna.id, 30);
  const skipped: IntakeSlot = { ...slotOf(rising.id, anna.id, 34), status: 'MISSED' };
  const { model } = prepareReport(
    { ...family, medications: [rising, putOff], intakeSlots: [...intakeSlots, skipped, formerly] },
    { patient: anna, viewer: anna, untilIso: TODAY, days: 30, locale: 'en' },
  );
  expect(model.courseRows).toMatchObject([
    { currentDoseLabelRu: '50 mg', periodRangeRu: 'Jan 29, 2026 – Feb 7, 2026', statusLabelRu: 'Completed' },
    { currentDoseLabelRu: '25 mg', periodRangeRu: 'since Mar 22, 2026' },
  ]);
});

it('says that medicines may be missing, whether or not they are, in reports on others who can hide some', () => {
  const child = aMember({ id: 'child', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const noteOn = (patient: typeof anna, viewer: typeof anna) =>
    prepareReport(family, { patient, viewer, untilIso: TODAY, days: 7, locale: 'en' }).model.withoutPrivateRu;
  expect(noteOn(boris, anna)).toBe('Any medicines that only Boris can see are not included.');
  expect([noteOn(boris, boris), noteOn(child, anna)]).toEqual([null, null]);
});
