import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { notifications } from './index';
import type { NotificationToPost } from './types';

class FakeNotification extends EventTarget {
  static permission = 'granted';
  static last: FakeNotification;
  constructor(
    readonly title: string,
    readonly options: NotificationOptions,
  ) {
    super();
    FakeNotification.last = this;
  }
  close() {
    this.dispatchEvent(new Event('close'));
  }
}

const reminder: NotificationToPost = {
  identifier: 'kalvio_1_pri',
  title: 'Aspirin',
  body: '08:30',
  data: { slotId: '1' },
  sound: 'default',
  vibrationPattern: null,
  channelId: 'intakes',
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Notification', FakeNotification);
  vi.stubGlobal('window', { focus() {} });
});

afterEach(async () => {
  await notifications.dismiss('kalvio_1_pri');
  notifications.setPresentationRule(() => true);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('shows a notification when its time comes, unless it was cancelled or posted anew', async () => {
  await notifications.post({ ...reminder, atMs: Date.now() + 60_000 });
  await notifications.cancelAllScheduled();
  vi.advanceTimersByTime(60_000);
  expect(await notifications.getPresented()).toEqual([]);

  await notifications.post({ ...reminder, atMs: Date.now() + 60_000 });
  await notifications.post({ ...reminder, title: 'Ibuprofen', atMs: Date.now() + 90_000 });
  vi.advanceTimersByTime(60_000);
  expect(await notifications.getPresented()).toEqual([]);
  vi.advanceTimersByTime(30_000);
  expect(await notifications.getPresented()).toMatchObject([
    { identifier: 'kalvio_1_pri', title: 'Ibuprofen' },
  ]);
});

it('waits for a time that is months ahead', async () => {
  const atMs = Date.now() + 60 * 86_400_000;
  await notifications.post({ ...reminder, atMs });
  vi.advanceTimersByTime(atMs - Date.now() - 1);
  expect(await notifications.getPresented()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(await notifications.getPresented()).toHaveLength(1);
});

it('reports a tap with the data and takes the notification away', async () => {
  const onTap = vi.fn();
  const stop = notifications.onTap(onTap);
  await notifications.post(reminder);
  FakeNotification.last.dispatchEvent(new Event('click'));
  stop();
  expect(onTap).toHaveBeenCalledWith(
    expect.objectContaining({ notification: expect.objectContaining({ data: { slotId: '1' } }) }),
  );
  expect(await notifications.getPresented()).toEqual([]);
});

it('tells of a notification that the rule keeps from being shown', async () => {
  notifications.setPresentationRule(({ data }) => data?.slotId !== '1');
  const onReceived = vi.fn();
  const stop = notifications.onReceived(onReceived);
  await notifications.post(reminder);
  stop();
  expect(onReceived).toHaveBeenCalledOnce();
  expect(await notifications.getPresented()).toEqual([]);
});
