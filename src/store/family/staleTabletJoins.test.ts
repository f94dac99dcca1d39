import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, settle } from '../testing/createTestFamily';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it.each([false, true])(
  'who accepts on a tablet that has not been opened for long keeps what his phone has added (known before: %s)',
  async (isKnown) => {
    const { startDevice, inviteFrom } = await createTestDevices();
    const anna = await startDevice('anna@example.org');
    await anna.synchronise();
    const phone = await startDevice('ben@example.org');
    const memberId = resolveStoreViewer(phone.state())?.id ?? '';
    if (isKnown) await addStockedCourse(phone, { name: 'Iron', memberId });
    await phone.synchronise();
    const tablet = await startDevice('ben@example.org');
    await settle(tablet, phone);
    const id = await addStockedCourse(phone, { name: 'Heart pills', memberId });
    await phone.synchronise();

    vi.setSystemTime(new Date(`${FIRST_DAY}T08:15`));
    // The phone breaks, and the tablet is opened by the invitation.
    expect(await tablet.state().acceptFamilyInvite(await inviteFrom(anna))).toMatchObject({ ok: true });
    await settle(tablet, anna);
    expect(courseOn(tablet, id)?.name).toBe('Heart pills');
  },
);
