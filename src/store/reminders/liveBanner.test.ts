import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { StoreActions } from '../storeState';
import { bannerOf } from '../testing/bannerOf';
import { createTestDevices } from '../testing/createTestDevices';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:59`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

type Change = (store: StoreActions, slotId: string, courseId: string) => Promise<void>;

it.each<[string, Change, boolean]>([
  ['takes its intake', (store, slotId) => store.markSlotTaken(slotId), false],
  ['skips it', (store, slotId) => store.skipSlot(slotId, 'FORGOT'), false],
  ['puts it off', (store, slotId) => store.rescheduleSlot(slotId, '09:00'), false],
  ['pauses the course', (store, _, courseId) => store.setCourseStatus(courseId, 'PAUSED'), false],
  ['deletes the course', (store, _, courseId) => store.deleteCourse(courseId), false],
  ['changes something else', (store) => store.updateReminderSettings({ vibrationEnabled: false }), true],
])('the banner, when another device %s', async (_case, change, stays) => {
  const { startDevice } = await createTestDevices();
  const phone = await startDevice('anna@example.org');
  const memberId = phone.state().snapshot.members[0].id;
  const { id: _, ...course } = aCourse({ memberId, cabinetMedicineId: null });
  const courseId = await phone.act((store) => store.addCourse(course));
  await phone.synchronise();
  const tablet = await startDevice('anna@example.org');
  await tablet.synchronise();
  const slotId = aSlot({ medicationId: courseId }).id;
  tablet.act((store) => store.setLiveIntakeBanner(bannerOf(slotId)));

  await phone.act((store) => change(store, slotId, courseId));
  await phone.synchronise();
  await tablet.synchronise();
  expect(tablet.state().liveIntakeBanner).toEqual(stays ? bannerOf(slotId) : null);
});

it.each([
  ['the next morning', '2025-03-04T07:55'],
  ['after the next dose of the medicine has rung', `${FIRST_DAY}T14:05`],
])('the banner is not there on a return %s', async (_case, later) => {
  const intakeSlots = [aSlot(), aSlot({ scheduledTimeIso: '14:00' })];
  const { store } = await createTestStore(aSnapshot({ medications: [aCourse()], intakeSlots }));
  store.getState().setLiveIntakeBanner(bannerOf(aSlot().id));
  vi.setSystemTime(new Date(`${FIRST_DAY}T13:55`));
  store.getState().catchUpWithToday();
  expect(store.getState().liveIntakeBanner).not.toBeNull();
  vi.setSystemTime(new Date(later));
  store.getState().catchUpWithToday();
  expect(store.getState().liveIntakeBanner).toBeNull();
});

it("last evening's banner is there on a return soon after midnight", async () => {
  const { store } = await createTestStore(aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot()] }));
  store.getState().setLiveIntakeBanner(bannerOf(aSlot().id));
  vi.setSystemTime(new Date('2025-03-04T00:05'));
  store.getState().catchUpWithToday();
  expect(store.getState().liveIntakeBanner).not.toBeNull();
});

it('the repeated reminder of an earlier dose does not take the place of the present one', async () => {
  const [morning, afternoon] = [aSlot(), aSlot({ scheduledTimeIso: '14:00' })];
  const family = aSnapshot({ medications: [aCourse()], intakeSlots: [morning, afternoon] });
  const { store } = await createTestStore(family);
  store.getState().setLiveIntakeBanner(bannerOf(afternoon.id));
  store.getState().setLiveIntakeBanner({ ...bannerOf(morning.id), isRepeat: true });
  expect(store.getState()).toMatchObject({ liveIntakeBanner: { slotId: afternoon.id }, waitingBanners: [] });
});

it("one person's doses follow each other, with nobody else's between them", async () => {
  const { store } = await createTestStore(aSnapshot());
  for (const [slotId, memberName] of [
    ['a', 'Anna'],
    ['b', 'Mia'],
    ['c', 'Anna'],
  ] as const)
    store.getState().queueLiveIntakeBanner({ ...bannerOf(slotId), memberName });
  expect(store.getState().waitingBanners.map(({ slotId }) => slotId)).toEqual(['c', 'b']);
});
