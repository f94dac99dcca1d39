import { expect, it } from 'vitest';
import type { CareEvent } from '@/domain/records/care';
import { careHistory } from './careHistory';

const anEvent = (id: string, overrides: Partial<CareEvent> = {}): CareEvent => ({
  id,
  type: 'VACCINATION',
  title: id,
  memberId: 'rex',
  responsibleId: 'anna',
  dateIso: '2026-03-10',
  timeIso: '10:00',
  repeatDays: null,
  status: 'DONE',
  updatedAtEpochMs: 1,
  ...overrides,
});

it('lists what was done of the kind for the member, newest first and otherwise as it was added', () => {
  const shown = anEvent('shown');
  const events = [
    anEvent('old', { dateIso: '2025-03-01' }),
    shown,
    anEvent('planned', { status: 'SCHEDULED' }),
    anEvent('other kind', { type: 'DEWORMING' }),
    anEvent('other pet', { memberId: 'tom' }),
    anEvent('same day'),
    anEvent('new', { dateIso: '2026-04-01' }),
  ];
  expect(careHistory(shown, events).map(({ id }) => id)).toEqual(['new', 'shown', 'same day', 'old']);
});
