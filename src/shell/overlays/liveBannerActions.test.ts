import { expect, it, vi } from 'vitest';
import { aCareEvent } from '@/notifications/testing/planFor';
import { bannerOf } from '@/store/testing/bannerOf';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createLiveBannerActions } from './liveBannerActions';

const event = aCareEvent();

type Actions = ReturnType<typeof createLiveBannerActions>;

async function answer(press: (actions: Actions) => void, isTest: boolean, slotId = 's1') {
  const { store, services } = await createTestServices(aSnapshot({ careEvents: [event] }));
  const done: unknown[] = [];
  store.setState({
    markSlotTaken: async (...args) => void done.push('taken', ...args),
    rescheduleSlot: async (...args) => void done.push('moved', ...args),
    toggleCareEventDone: async (id) => done.push('done', id) > 0,
    updateCareEvent: async ({ id, dateIso, timeIso }) => done.push('moved', id, dateIso, timeIso) > 0,
  });
  store.getState().setLiveIntakeBanner({ ...bannerOf(slotId), isTest });
  const stopSoundPreview = vi.spyOn(services.notifications, 'stopSoundPreview');
  const dismissSlotNotifications = vi.spyOn(services.notifications, 'dismissSlotNotifications');
  press(createLiveBannerActions(services, { push: (href) => void done.push(href) }));

  expect(store.getState().liveIntakeBanner).toBeNull();
  expect(stopSoundPreview).toHaveBeenCalledOnce();
  expect(dismissSlotNotifications).toHaveBeenCalledTimes(isTest ? 0 : 1);
  return { done, toast: store.getState().toastMessage };
}

it.each<[string, (actions: Actions) => void, unknown[], string | null]>([
  ['take', ({ take }) => take('s1'), ['taken', 's1'], 'Test: marked as taken'],
  [
    'snooze',
    ({ snooze }) => snooze('s1', '00:20', 30, '2025-03-04'),
    ['moved', 's1', '00:20', '2025-03-04'],
    'Test: snoozed to 00:20',
  ],
  [
    'details',
    ({ openDetails }) => openDetails('s1'),
    [{ pathname: '/intake/[id]', params: { id: 's1' } }],
    null,
  ],
  ['close', ({ dismiss }) => dismiss(), [], null],
])(
  '%s silences the reminder and closes the banner; a test changes nothing',
  async (_name, press, done, toast) => {
    expect(await answer(press, false)).toEqual({ done, toast: null });
    expect(await answer(press, true)).toEqual({ done: [], toast });
  },
);

it.each<[string, (actions: Actions, slotId: string) => void, unknown[]]>([
  ['take', ({ take }, slotId) => take(slotId), ['done', event.id]],
  [
    'snooze',
    ({ snooze }, slotId) => snooze(slotId, '00:20', 30, '2025-03-04'),
    ['moved', event.id, '2025-03-04', '00:20'],
  ],
  [
    'details',
    ({ openDetails }, slotId) => openDetails(slotId),
    [{ pathname: '/care-event/[id]', params: { id: event.id } }],
  ],
])('%s on the banner of a care event answers for that', async (_name, press, done) => {
  const slotId = `care_${event.id}`;
  expect(await answer((actions) => press(actions, slotId), false, slotId)).toEqual({ done, toast: null });
});

it('says that a dose could not be marked', async () => {
  const { store, services } = await createTestServices(aSnapshot());
  store.setState({ markSlotTaken: vi.fn().mockRejectedValue(new Error('disk full')) });
  createLiveBannerActions(services, { push: () => {} }).take('s1');
  await vi.waitFor(() => expect(store.getState().toastMessage).toBe('Could not complete the action'));
});
