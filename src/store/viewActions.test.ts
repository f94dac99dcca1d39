import { afterEach, expect, it, vi } from 'vitest';
import { aCourse, aSnapshot } from '../../tests/fixtures/smallFamily';
import { createTestStore } from './testing/createTestStore';

afterEach(() => {
  vi.useRealTimers();
});

it('shows each toast for its own full time', async () => {
  const { store } = await createTestStore(aSnapshot());
  vi.useFakeTimers();
  const { showToast } = store.getState();

  showToast('first', 'slot_1');
  vi.advanceTimersByTime(1000);
  showToast('second', 'slot_2');
  vi.advanceTimersByTime(4199);
  expect(store.getState()).toMatchObject({ toastMessage: 'second', lastUndoSlotId: 'slot_2' });
  vi.advanceTimersByTime(1);
  expect(store.getState()).toMatchObject({ toastMessage: null, lastUndoSlotId: null });

  showToast('third', 'slot_3');
  showToast(null);
  expect(store.getState()).toMatchObject({ toastMessage: null, lastUndoSlotId: null });
});

it('keeps the invite token of a pasted link, and the filter in step with the member', async () => {
  const { store, services } = await createTestStore(aSnapshot());
  const actions = store.getState();

  actions.setPendingInviteToken('https://invite.example/join/fam-1234-abcd');
  expect(store.getState().pendingInviteToken).toBe('FAM-1234-ABCD');
  expect(await services.secureStorage.readPreference('pending_invite_token_v1')).toBe('FAM-1234-ABCD');

  actions.setTodayQuickFilter('member_anna');
  expect(store.getState().selectedMemberFilterId).toBe('member_anna');
  actions.setTodayQuickFilter('ONLY_ME');
  expect(store.getState().selectedMemberFilterId).toBeNull();
  actions.setSelectedMemberFilter('member_anna');
  await actions.setTodayFocusConfig({ preset: 'CUSTOM', customMemberIds: ['member_anna'] });
  expect(store.getState()).toMatchObject({ selectedMemberFilterId: null, todayQuickFilter: 'FOCUS' });
});

it('plans the day that is looked at, without saving it', async () => {
  const { store, saved } = await createTestStore(aSnapshot({ medications: [aCourse()] }));
  store.getState().setSelectedDate('2030-01-01');
  expect(store.getState().snapshot.intakeSlots).toMatchObject([{ dateIso: '2030-01-01' }]);
  expect((await saved()).snapshot).toBeNull();
});

it('begins a new day with today and the whole focus, though a day ahead and one member were looked at', async () => {
  vi.useFakeTimers({ now: new Date('2025-03-03T21:00'), toFake: ['Date'] });
  const { store } = await createTestStore(aSnapshot());
  const { catchUpWithToday, setSelectedDate, setTodayQuickFilter } = store.getState();
  const shown = { selectedDateIso: '2025-03-05', todayQuickFilter: 'member_anna' };
  setSelectedDate(shown.selectedDateIso);
  setTodayQuickFilter(shown.todayQuickFilter);
  catchUpWithToday();
  expect(store.getState()).toMatchObject(shown);
  vi.setSystemTime(new Date('2025-03-04T07:55'));
  catchUpWithToday();
  expect(store.getState()).toMatchObject({ selectedDateIso: '2025-03-04', todayQuickFilter: 'FOCUS' });
});

it('shows the doses of today in the evening, though those of tomorrow were looked at in the morning', async () => {
  vi.useFakeTimers({ now: new Date('2025-03-03T09:30'), toFake: ['Date'] });
  const { store } = await createTestStore(aSnapshot());
  store.getState().setSelectedDate('2025-03-04');
  vi.setSystemTime(new Date('2025-03-03T17:50'));
  store.getState().catchUpWithToday();
  expect(store.getState().selectedDateIso).toBe('2025-03-03');
});
