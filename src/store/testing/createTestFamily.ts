import type { Course, IntakeSlot, ScheduleConfig } from '@/domain/records/course';
import type { AccountServerOptions } from '../../../stand-ins/account-server/accountServer';
import { aCourse, aMedicine, aMember } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices, type TestDevice } from './createTestDevices';

export const UNITS_AT_FIRST = 100;

export function dailyAt(...times: string[]): ScheduleConfig {
  return { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times };
}

/** Anna, the organizer, and Ben, who helps her care for their child. Each has a phone; Ben has just joined. */
export async function createTestFamily(options?: AccountServerOptions) {
  const { server, startDevice, inviteFrom } = await createTestDevices(options);
  const anna = await startDevice('anna@example.org');
  const child = aMember({ name: 'Mia', role: 'CHILD_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });
  const childId = await anna.state().addMember(child);
  await anna.synchronise();

  const ben = await startDevice('ben@example.org');
  await ben.state().acceptFamilyInvite(await inviteFrom(anna, 'HELPER'));

  return {
    server,
    startDevice,
    inviteFrom,
    anna,
    ben,
    childId,
    benId: resolveStoreViewer(ben.state())?.id ?? '',
    /** What everybody in the family is sent, as one text. */
    sharedHalf: () =>
      JSON.stringify(
        server.data.spaces.flatMap(({ vault }) =>
          Object.values(vault.entities).map(({ payload }) => payload),
        ),
      ),
  };
}

/** Adds a course with a medicine of its own, as the wizard does, and gives the course's id. */
export async function addStockedCourse(
  device: TestDevice,
  course: Partial<Course> & Pick<Course, 'memberId'>,
  remainingUnits = UNITS_AT_FIRST,
): Promise<string> {
  const { id: _courseId, ...added } = aCourse(course);
  const { name, visibility } = added;
  const { id: _medicineId, ...medicine } = aMedicine({
    name,
    visibility,
    remainingUnits,
    packSize: UNITS_AT_FIRST,
    ownerMemberIds: [added.memberId],
  });
  const cabinetMedicineId = await device.state().upsertCabinetMedicine(medicine);
  return device.state().addCourse({ ...added, cabinetMedicineId });
}

/** Brings the devices online, one after the other, until each knows what the others did. */
export async function settle(...devices: TestDevice[]): Promise<void> {
  for (const device of [...devices, ...devices, ...devices]) {
    device.network.state = 'works';
    await device.synchronise();
  }
}

export function courseOn(device: TestDevice, courseId: string): Course | undefined {
  return device.state().snapshot.medications.find(({ id }) => id === courseId);
}

export function slotsOn(device: TestDevice, courseId: string): IntakeSlot[] {
  return device.state().snapshot.intakeSlots.filter(({ medicationId }) => medicationId === courseId);
}

/** The stock as the course shows it, and as its medicine does. */
export function stockOn(device: TestDevice, courseId: string): (number | undefined)[] {
  const course = courseOn(device, courseId);
  const medicine = device
    .state()
    .snapshot.cabinetMedicines.find(({ id }) => id === course?.cabinetMedicineId);
  return [course?.remainingUnits, medicine?.remainingUnits];
}

export function editCourse(
  device: TestDevice,
  courseId: string,
  fields: Partial<Course>,
  effectiveDateIso?: string,
) {
  const course = courseOn(device, courseId);
  return course && device.state().updateCourse({ ...course, ...fields }, { effectiveDateIso });
}
