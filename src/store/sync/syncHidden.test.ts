import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import type { RecordVisibility } from '@/domain/records/enumerations';
import { aCourse, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';

/* What one device deletes or hides must not come back to the family from another that did not know of it yet. */

const DAY_MS = 86_400_000;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

async function startPhone(visibility: RecordVisibility) {
  const devices = await createTestDevices();
  const phone = await devices.startDevice('anna@example.org');
  const { id: _, ...course } = aCourse({
    visibility,
    memberId: phone.state().snapshot.members[0].id,
    cabinetMedicineId: null,
  });
  const courseId = await phone.act((store) => store.addCourse(course));
  await phone.synchronise();
  const sharedRecords = () =>
    Object.values(devices.server.data.spaces[0].vault.entities)
      .filter(({ deleted }) => !deleted)
      .map(({ entityType }) => entityType);
  return { ...devices, phone, courseId, sharedRecords };
}

const weigh = (device: TestDevice) => {
  const record = { memberId: 'member_self', dateIso: FIRST_DAY, weightKg: 70, note: '' };
  return device.act((store) => store.addWeightRecord(record));
};

it('a course hidden before a new member of the family has synchronised', async () => {
  const { phone, startDevice, server, courseId, sharedRecords } = await startPhone('SHARED');
  const client = new KalvioApiClient('http://server.test', (url, init) =>
    server.handle(new Request(url, init)),
  );
  const invite = await client.createFamilyInvite(
    server.signIn('anna@example.org').accessToken ?? '',
    'MEMBER',
  );
  if (!invite.ok) throw new Error(invite.message);
  const tablet = await startDevice('ben@example.org');
  await tablet.act((store) => store.acceptFamilyInvite(invite.data.inviteUrl));
  expect(tablet.state().snapshot.medications).toHaveLength(1);

  tablet.network.state = 'is away';
  await tablet.act((store) => store.updateReminderSettings({ advanceMinutes: 5 }));
  await phone.act((store) => store.setCourseVisibility(courseId, 'PRIVATE'));
  await phone.synchronise();
  tablet.network.state = 'works';
  await tablet.synchronise();
  expect(tablet.state().snapshot).toMatchObject({ medications: [], intakeSlots: [] });
  await phone.synchronise();
  expect(phone.state().snapshot.medications).toHaveLength(1);
  expect(sharedRecords()).not.toContain('medication');
});

it.each(['PRIVATE', 'SHARED'] as const)(
  'the intakes of a %s course that was deleted while another device edited it and planned on',
  async (visibility) => {
    const { phone, startDevice, courseId, sharedRecords } = await startPhone(visibility);
    const tablet = await startDevice('anna@example.org');
    tablet.network.state = 'is away';
    vi.setSystemTime(Date.now() + DAY_MS);
    await tablet.act((store) => store.ensureRollingSlotsAndAlarms());
    const [course] = tablet.state().snapshot.medications;
    await tablet.act((store) => store.updateCourse({ ...course, name: 'Iron' }));
    await phone.act((store) => store.deleteCourse(courseId));
    await phone.synchronise();

    tablet.network.state = 'works';
    await tablet.synchronise();
    expect(tablet.state().snapshot).toMatchObject({ medications: [], intakeSlots: [] });
    await weigh(tablet);
    await tablet.synchronise();
    expect(sharedRecords()).not.toContain('intake_slot');
  },
);
