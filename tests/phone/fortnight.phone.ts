import { expect, jest, test } from '@jest/globals';
import { addDays, todayIso } from '@/core/dates';
import { aCourse, aSnapshot } from '../fixtures/smallFamily';
import { phone, ringWhatIsDue } from './device/phone';
import { takeComplaints } from './onScreen';
import { happen, leaveApp, openPhone, returnToApp, store } from './openPhone';

const FIRST_DAY = '2025-03-03';
const TIMES = ['08:00', '14:00', '20:00'];
const MEDICINES = ['Aspirin', 'Bisoprolol', 'Captopril', 'Digoxin', 'Enalapril', 'Furosemide'];

const courses = MEDICINES.map((name) =>
  aCourse({ id: name, name, schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: TIMES } }),
);

test('six medicines thrice a day ring for a fortnight, though nobody ever wipes a notification away', async () => {
  await openPhone({ family: aSnapshot({ medications: courses }), at: `${FIRST_DAY}T20:30:00` });
  for (let day = 1; day <= 14; day += 1) {
    await leaveApp();
    const date = addDays(FIRST_DAY, day);
    jest.setSystemTime(new Date(`${date}T20:30:00`));
    expect(ringWhatIsDue()).toEqual([]);
    const rung = [...phone.tray.keys()].filter((name) => name.includes(date) && name.endsWith('_pri'));
    expect(rung).toHaveLength(MEDICINES.length * TIMES.length);

    await returnToApp();
    // On every third day nothing is marked.
    const taken =
      day % 3 > 0 ? store().snapshot.intakeSlots.filter(({ dateIso }) => dateIso === todayIso()) : [];
    for (const { id } of taken.slice(0, 4)) await happen(() => store().markSlotTaken(id));
  }
  expect(takeComplaints()).toEqual([]);
});
