import { render, screen, within } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { DayProgress } from '@/domain/intakes/dayProgress';
import { calculateDayProgress } from '@/domain/intakes/dayProgress';
import type { IntakeSlot } from '@/domain/records/course';
import { aCourse, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { findNextSlot } from '../todayDay';
import { NextIntakeHero } from './NextIntakeHero';

beforeEach(() => void syncI18nLocale('en'));

const TODAY = '2025-03-05';
const family = [
  aMember({ id: 'anna', name: 'Anna' }),
  aMember({ id: 'tom', name: 'Tom Smith', role: 'CHILD_NO_DEVICE', hasOwnDevice: false }),
  aMember({ id: 'peter', name: 'Peter', role: 'HELPER' }),
  aMember({ id: 'maria', name: 'Maria', role: 'HELPER', intakeVisibility: 'PRIVATE' }),
];

function show(slots: IntakeSlot[], now = '07:00', progress?: DayProgress) {
  const courses = family.map(({ id }) => aCourse({ id: `course of ${id}`, memberId: id }));
  const medsById = new Map(courses.map((course) => [course.id, course]));
  const counted = progress ?? calculateDayProgress(slots, medsById, now, TODAY, TODAY);
  render(
    <NextIntakeHero
      nextSlot={findNextSlot(slots, counted)}
      progress={counted}
      medsById={medsById}
      membersById={new Map(family.map((member) => [member.id, member]))}
      medications={courses}
      currentUser={family[0]}
      memberNameDisplayMode="FULL"
      onOpenDetails={vi.fn()}
      onMarkTaken={vi.fn()}
      onSnooze={vi.fn()}
      onRemind={vi.fn()}
    />,
  );
}

const slotOf = (memberId: string, overrides: Partial<IntakeSlot> = {}) =>
  aSlot({ memberId, medicationId: `course of ${memberId}`, dateIso: TODAY, ...overrides });

it.each([
  ['08:05', 'now'],
  ['08:00', 'now'],
  ['07:01', 'in 59m'],
  ['07:00', 'in 1h'],
  ['05:55', 'in 2h 5m'],
])('at %s an intake of eight o’clock is "%s"', (now, countdown) => {
  show([slotOf('anna')], now);
  expect(screen.getByText(`· ${countdown}`)).toBeTruthy();
});

it.each([
  ['anna', ['Taken', 'Snooze intake', 'Intake details']],
  ['tom', ['Take for Tom', 'Snooze intake', 'Intake details']],
  ['peter', ['Remind', 'Intake details']],
  ['maria', ['Intake details']],
])('what %s takes next offers the viewer %j', (memberId, expected) => {
  show([slotOf(memberId)]);
  const [details, ...actions] = within(screen.getByTestId('hero-next-intake')).getAllByRole('button');
  expect(details.getAttribute('aria-label')).toBe('Open details: Paracetamol');
  expect(actions.map((button) => button.getAttribute('aria-label'))).toEqual(
    expected.map((name) => `${name}, Paracetamol, 1 tab., 08:00`),
  );
});

it('praises a day of which everything was taken, and says nothing of one with a skipped intake', () => {
  const taken = slotOf('anna', { status: 'TAKEN' });
  show([taken, slotOf('tom', { status: 'TAKEN' })]);
  expect(screen.getByTestId('hero-all-done').textContent).toContain('2/2');
  document.body.replaceChildren();
  show([taken, slotOf('tom', { status: 'MISSED' })]);
  expect(screen.queryByTestId('hero-all-done')).toBeNull();
});
