import { expect, it } from 'vitest';
import { addDays } from '@/core/dates';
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
