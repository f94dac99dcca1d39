import { expect, test } from '@jest/globals';
import { fireEvent, screen } from '@testing-library/react-native';
import { aCourse, aSnapshot } from '../fixtures/smallFamily';
import { happen, openPhone, press, store, visit } from './openPhone';

const course = aCourse({ cabinetMedicineId: null });
const courses = () => store().snapshot.medications;
const lastButton = (name: RegExp) => screen.getAllByRole('button', { name }).at(-1)!;

/** What the view around the whole app hears of a finger at one place. */
function touchApp(timestamp: number, end: 'onTouchEnd' | 'onTouchCancel', press?: () => void): void {
  const [{ props }] = screen.UNSAFE_root.findAll((node) => node.props.onTouchCancel !== undefined);
  props.onStartShouldSetResponderCapture({ nativeEvent: { timestamp, pageX: 200, pageY: 400 } });
  press?.();
  props[end]();
}

test('a double press pauses a course; after fast scrolling, a press of a screen reader resumes it', async () => {
  await openPhone({ at: '2025-03-03T12:00:00', family: aSnapshot({ medications: [course] }) });
  await visit(`/course/${course.id}`);
  await press('Pause / Resume', 'tab');
  for (const at of [0, 200]) {
    await happen(() =>
      touchApp(at, 'onTouchEnd', () => fireEvent.press(lastButton(/^(Pause course|Resume now)$/))),
    );
  }
  expect(courses()[0].status).toBe('PAUSED');

  for (const at of [5000, 5200]) touchApp(at, 'onTouchCancel');
  await happen(() => fireEvent(lastButton(/^Resume now$/), 'click', {}));
  expect(courses()[0].status).toBe('ACTIVE');
});

test("a dialog that has just opened takes no finger's press, but a screen reader's", async () => {
  await press('Done / Archive', 'tab');
  await happen(() => fireEvent.press(screen.getByTestId('course-archive-delete-btn')), 250);
  const answer = lastButton(/^Delete/);
  await happen(() => fireEvent.press(answer), 0);
  expect(courses()).toHaveLength(1);
  // TalkBack, a switch or a keyboard: Android makes a click of it, without a touch.
  await happen(() => fireEvent(answer, 'click', {}));
  expect(courses()).toHaveLength(0);
});
