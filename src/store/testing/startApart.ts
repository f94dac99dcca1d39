import { KalvioApiClient } from '@/data/server/kalvioApi';
import { accessTokenOf, resolveStoreViewer } from '../storeHelpers';
import { createTestDevices, type TestDevice } from './createTestDevices';

export const BEN = 'ben@example.org';

export const selfOn = (device: TestDevice) => resolveStoreViewer(device.state())?.id ?? '';

/** The days on which the phone rings for the course in the coming week. */
export const ringsOn = (device: TestDevice, courseId: string) =>
  device
    .alarms()
    .filter(
      ({ medicationId, isRepeat, isPreReminder }) => medicationId === courseId && !isRepeat && !isPreReminder,
    )
    .map(({ dateIso }) => Number(dateIso.slice(-2)));

/** Anna's family, and Ben with a family, a phone and maybe more devices of his own. */
export async function startApart() {
  const devices = await createTestDevices();
  const { server, startDevice, inviteFrom } = devices;
  const api = new KalvioApiClient('http://server.test', (url, init) => server.handle(new Request(url, init)));
  const anna = await startDevice('anna@example.org');
  await anna.synchronise();
  const ben = await startDevice(BEN);
  return {
    ...devices,
    anna,
    ben,
    join: async (memberId?: string) =>
      ben.state().acceptFamilyInvite(await inviteFrom(anna, 'MEMBER', memberId)),
    remove: () =>
      api.removeFamilyMember(accessTokenOf(anna.state()) ?? '', ben.state().session?.userId ?? ''),
  };
}
