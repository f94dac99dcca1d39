import { afterEach, expect, it, vi } from 'vitest';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse } from '../testing/createTestFamily';

afterEach(() => void vi.useRealTimers());

it('a new phone whose first answer was lost gets its family, and rings, without being touched', async () => {
  const { startDevice } = await createTestDevices();
  const old = await startDevice('anna@example.org');
  const id = await addStockedCourse(old, { memberId: resolveStoreViewer(old.state())?.id ?? '' });
  await old.synchronise();

  const phone = await startDevice();
  phone.network.state = 'is away';
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true });
  await phone.signIn('anna@example.org');
  expect(phone.alarms()).toEqual([]);
  phone.network.state = 'works';
  await vi.advanceTimersByTimeAsync(10_000);
  await vi.waitFor(() => expect(phone.alarms().map(({ medicationId }) => medicationId)).toContain(id));
});
