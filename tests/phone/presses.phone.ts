import { expect, test } from '@jest/globals';
import { fireEvent, screen } from '@testing-library/react-native';
import { aCourse, aSnapshot } from '../fixtures/smallFamily';
import { happen, openPhone, press, store, visit } from './openPhone';

test("a dialog that has just opened takes no finger's press, but a screen reader's", async () => {
  const course = aCourse({ cabinetMedicineId: null });
  await openPhone({ at: '2025-03-03T12:00:00', family: aSnapshot({ medications: [course] }) });
  await visit(`/course/${course.id}`);
  await press('Done / Archive', 'tab');
  const courses = () => store().snapshot.medications.length;

  await happen(() => fireEvent.press(screen.getByTestId('course-archive-delete-btn')), 250);
  const answer = screen.getAllByRole('button', { name: /^Delete/ }).at(-1)!;
  await happen(() => fireEvent.press(answer), 0);
  expect(courses()).toBe(1);
  // TalkBack, a switch or a keyboard: Android makes a click of it, without a touch.
  await happen(() => fireEvent(answer, 'click', {}));
  expect(courses()).toBe(0);
});
