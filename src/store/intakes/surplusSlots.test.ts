import { expect, it } from 'vitest';
import { addDays } from '@/core/dates';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { withoutOutdatedSlots } from './surplusSlots';

it("yesterday's intake at a former time goes, when a device planned it that did not know the new one", () => {
  const yesterday = addDays(FIRST_DAY, -1);
  const course = aCourse({
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['09:00'] },
    startDateIso: yesterday,
    planSinceIso: yesterday,
  });
  const asPlanned = aSlot({ dateIso: yesterday, scheduledTimeIso: '09:00' });
  const family = aSnapshot({
    medications: [course],
    intakeSlots: [aSlot({ dateIso: yesterday }), asPlanned],
  });
  const now = { today: FIRST_DAY, time: '08:30' };
  expect(withoutOutdatedSlots(family, now).intakeSlots).toEqual([asPlanned]);
});
