import { beforeEach, expect, it, vi } from 'vitest';
import { calendar } from '@/platform/calendar';
import { createTestStore } from '@/store/testing/createTestStore';
import { aCourse, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { careEventPeople, openCareEventForm } from './careEventForm';
import { createCareEventSaver } from './saveCareEvent';

const mila = aMember({
  id: 'mila',
  name: 'Mila',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});
const family = aSnapshot({ members: [aMember(), mila] });
const form = {
  ...openCareEventForm({ memberId: 'mila' }, careEventPeople(family.members), '2026-03-10', true),
  title: 'Dentist',
};
const writeToCalendar = vi.fn();
beforeEach(() => void writeToCalendar.mockReset().mockResolvedValue({ ok: true }));

it.each([
  ['is written to the calendar', { ok: true }, 'Event "Dentist" added and synced to calendar'],
  ['stands without a calendar', { ok: false, reason: 'permission' }, 'Event "Dentist" added'],
  ['outlives a failing calendar', new Error('calendar'), 'Event "Dentist" added'],
])('a new event %s', async (_, outcome, toast) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { store } = await createTestStore(family);
  if (outcome instanceof Error) writeToCalendar.mockRejectedValue(outcome);
  else writeToCalendar.mockResolvedValue(outcome);

  expect(await createCareEventSaver(store.getState, writeToCalendar)(form)).toBe(true);

  const [event] = store.getState().snapshot.careEvents;
  expect(event).toMatchObject({ title: 'Dentist', memberId: 'mila', status: 'SCHEDULED' });
  expect(writeToCalendar).toHaveBeenCalledWith(
    expect.objectContaining({ id: event.id, title: 'Dentist', dateIso: '2026-03-10', timeIso: '10:00' }),
    'Mila',
    family.calendarSettings,
  );
  expect(store.getState().toastMessage).toBe(toast);
});

it('an edit keeps what the form does not show, and stays out of the calendar', async () => {
  const { store } = await createTestStore(family);
  const save = createCareEventSaver(store.getState, writeToCalendar);
  await save({ ...form, addsToCalendar: false });
  const [event] = store.getState().snapshot.careEvents;
  await store.getState().toggleCareEventDone(event.id);

  expect(await save({ ...form, title: 'Orthodontist' }, event.id)).toBe(true);

  const [edited] = store.getState().snapshot.careEvents;
  expect(edited).toMatchObject({ id: event.id, title: 'Orthodontist', status: 'DONE' });
  expect(store.getState().toastMessage).toBe('Event "Orthodontist" updated');
  expect(writeToCalendar).not.toHaveBeenCalled();
});

it('an edited event moves in the calendar as well, where it stands in it, and no intake goes', async () => {
  const { store } = await createTestStore({ ...family, medications: [aCourse()] });
  const calendarId = await calendar.createCalendar({
    name: 'Kalvio',
    color: '',
    sourceName: '',
    ownerAccount: '',
  });
  // Its course has another time by now; only a synchronisation writes the new intake.
  const notes = '[kalvio-ref:slot:slot_course_paracetamol_2099-03-10_0800]';
  const startMs = new Date('2099-03-10T08:00').getTime();
  await calendar.createEvent(calendarId, { title: '', notes, startMs, endMs: startMs, alarmOffsets: [] });
  const save = createCareEventSaver(store.getState);
  await save({ ...form, dateIso: '2099-03-10' });
  await save({ ...form, dateIso: '2099-03-10', addsToCalendar: false });
  for (const { id } of store.getState().snapshot.careEvents)
    await save({ ...form, dateIso: '2099-03-17' }, id);

  await vi.waitFor(async () => {
    const events = await calendar.listEvents(calendarId, 0, Number.MAX_VALUE);
    expect(events.map(({ startMs }) => startMs)).toEqual([startMs, new Date('2099-03-17T10:00').getTime()]);
  });
});

it('says nothing over a refusal', async () => {
  const members = [aMember({ role: 'MEMBER_WITH_DEVICE' }), mila];
  const { store } = await createTestStore(aSnapshot({ members }));
  const save = createCareEventSaver(store.getState, writeToCalendar);
  expect(await save({ ...form, responsibleId: 'mila' })).toBe(false);
  expect(store.getState().toastMessage).toBe("You don't have permission to add a care event");
  expect(writeToCalendar).not.toHaveBeenCalled();
});

it('adds the event once when the disk was full at first', async () => {
  const { store } = await createTestStore(family);
  const { addCareEvent } = store.getState();
  store.setState({
    addCareEvent: async (event) => {
      await addCareEvent(event);
      throw new Error('disk full');
    },
  });
  const save = createCareEventSaver(store.getState, writeToCalendar);
  await expect(save(form)).rejects.toThrow('disk full');
  expect(await save({ ...form, title: 'Dentist, room 4' })).toBe(true);
  expect(store.getState().snapshot.careEvents.map(({ title }) => title)).toEqual(['Dentist, room 4']);
});
