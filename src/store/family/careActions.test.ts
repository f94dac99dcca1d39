import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-10T10:00'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  syncI18nLocale('en');
});

const anEvent = (overrides: Partial<CareEvent> = {}): CareEvent => ({
  id: 'care_1',
  type: 'DEWORMING',
  title: 'Tablet for Rex',
  memberId: 'pet_rex',
  responsibleId: 'member_anna',
  dateIso: '2025-03-01',
  timeIso: '10:00',
  repeatDays: 30,
  status: 'SCHEDULED',
  updatedAtEpochMs: 1,
  ...overrides,
});

it.each([
  ['2025-03-10', '2025-03-31', 'Completed · next: Mar 31'],
  ['2025-04-05', '2025-05-05', 'Completed · next: May 5'],
])('plans the next occurrence of an event done on %s', async (today, nextDate, toast) => {
  vi.setSystemTime(new Date(`${today}T10:00`));
  const dismissSlotNotifications = vi.fn(async () => {});
  const { store, saved } = await createTestStore(
    aSnapshot({ careEvents: [anEvent({ notes: 'with food' })] }),
    {
      notifications: { dismissSlotNotifications },
    },
  );

  expect(await store.getState().toggleCareEventDone('care_1')).toBe(true);

  expect(store.getState().toastMessage).toBe(toast);
  expect(dismissSlotNotifications).toHaveBeenCalledWith('care_care_1', { medicationId: 'care_1' });
  const { snapshot, outbox } = await saved();
  expect(snapshot?.careEvents).toEqual([
    anEvent({ status: 'DONE', notes: 'with food', updatedAtEpochMs: Date.now() }),
    // The same wherever it is planned, and older than whatever anybody changes about it.
    anEvent({ id: 'care_1-2', dateIso: nextDate, notes: 'with food' }),
  ]);
  expect(outbox.map(({ operation }) => operation)).toEqual(['TOGGLE_DONE']);

  await store.getState().toggleCareEventDone('care_1');
  expect(store.getState().snapshot.careEvents).toHaveLength(2);
});

it.each([
  [
    'it is planned already',
    [anEvent(), anEvent({ id: 'care_2', title: ' tablet for REX', dateIso: '2025-03-31' })],
  ],
  ['it does not repeat', [anEvent({ repeatDays: null })]],
])('adds no occurrence when %s', async (_, careEvents) => {
  const { store } = await createTestStore(aSnapshot({ careEvents }));
  expect(await store.getState().toggleCareEventDone('care_1')).toBe(true);
  expect(store.getState().snapshot.careEvents).toHaveLength(careEvents.length);
  expect(store.getState().toastMessage).toBeNull();
});

it('plans a next occurrence also of an event that was moved beyond its former one', async () => {
  const former = anEvent({ id: 'care_1-2', dateIso: '2025-03-31', status: 'DONE' });
  const careEvents = [anEvent({ dateIso: '2025-04-05' }), former];
  const { store } = await createTestStore(aSnapshot({ careEvents }));
  await store.getState().toggleCareEventDone('care_1');
  expect(store.getState().snapshot.careEvents[2]).toMatchObject({ id: 'care_1-3', dateIso: '2025-05-05' });
});

it('lets the member who carries an event out change it, and nobody else without the right', async () => {
  const mila = aMember({
    id: 'member_mila',
    name: 'Mila',
    role: 'CHILD_NO_DEVICE',
    hasOwnDevice: false,
    isCurrentUser: false,
  });
  const { store, saved } = await createTestStore(
    aSnapshot({ members: [aMember({ role: 'MEMBER_WITH_DEVICE' }), mila] }),
  );
  const { addCareEvent, updateCareEvent, deleteCareEvent, toggleCareEventDone, addWeightRecord } =
    store.getState();
  const toast = () => store.getState().toastMessage;
  const { id: _, updatedAtEpochMs: __, ...own } = anEvent({ memberId: mila.id });
  const foreign = { ...own, responsibleId: mila.id };

  const id = await addCareEvent(own);
  const [event] = store.getState().snapshot.careEvents;
  expect(await updateCareEvent({ ...event, title: 'Dentist' })).toBe(true);
  expect(toast()).toBe('Event "Dentist" updated');

  expect(await addCareEvent(foreign)).toBe('');
  expect(toast()).toBe("You don't have permission to add a care event");
  expect(await updateCareEvent({ ...event, responsibleId: mila.id })).toBe(false);
  expect(toast()).toBe("You don't have permission to edit this care event");
  expect(await addWeightRecord({ memberId: mila.id, dateIso: '2025-03-10', weightKg: 20, note: '' })).toBe(
    false,
  );
  expect(toast()).toBe("You don't have permission to log weight for this member");

  const { snapshot } = store.getState();
  store.setState({ snapshot: { ...snapshot, careEvents: [{ ...event, responsibleId: mila.id }] } });
  expect(await toggleCareEventDone(id)).toBe(false);
  expect(toast()).toBe("You don't have permission to complete this care event");
  await deleteCareEvent(id);
  expect(toast()).toBe("You don't have permission to delete this care event");

  store.setState({ snapshot });
  await deleteCareEvent(id);
  expect(toast()).toBe('Event "Dentist" deleted');
  const { snapshot: kept, outbox } = await saved();
  expect(kept?.careEvents).toEqual([]);
  expect(outbox.map(({ operation }) => operation)).toEqual(['CREATE', 'UPDATE', 'DELETE']);
});

it('claims nothing when the event was deleted meanwhile', async () => {
  const family = aSnapshot();
  const { store } = await createTestStore(family);
  const { updateCareEvent, deleteCareEvent, toggleCareEventDone } = store.getState();
  await updateCareEvent(anEvent());
  await deleteCareEvent('care_1');
  expect(await toggleCareEventDone('care_1')).toBe(false);
  expect(store.getState()).toMatchObject({ snapshot: family, toastMessage: null, outbox: [] });
});

it.each([
  ['en', 12.3, '12.3'],
  ['ru', 12.3, '12,3'],
  ['en', 8, '8'],
])('records a weight and says it in %s', async (locale, weightKg, text) => {
  syncI18nLocale(locale);
  const { store, saved } = await createTestStore(aSnapshot());
  const weight = { memberId: 'member_anna', dateIso: '2025-03-10', weightKg, note: '' };

  expect(await store.getState().addWeightRecord(weight)).toBe(true);

  expect(store.getState().toastMessage).toContain(` ${text} `);
  expect((await saved()).snapshot?.weightRecords).toEqual([
    { ...weight, id: expect.stringMatching(/^wt_[0-9a-f]{8}$/), updatedAtEpochMs: Date.now() },
  ]);
});
