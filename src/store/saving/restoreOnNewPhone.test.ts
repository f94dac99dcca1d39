import { expect, it } from 'vitest';
import { aCourse, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse } from '../testing/createTestFamily';

it.each(['works', 'is away'] as const)(
  'a backup on a new phone does not pass for harmless while the network %s and the family has not come yet',
  async (network) => {
    const { startDevice } = await createTestDevices();
    const old = await startDevice('anna@example.org');
    await addStockedCourse(old, { memberId: resolveStoreViewer(old.state())?.id ?? '' });
    await old.synchronise();

    const phone = await startDevice();
    const backup = phone.state().exportLocalJson(aSnapshot({ medications: [aCourse()] }));
    phone.network.state = 'is away';
    await phone.signIn('anna@example.org');
    phone.network.state = network;
    expect(await phone.state().previewRestore(backup)).toBe('replacesRecords');
  },
);
