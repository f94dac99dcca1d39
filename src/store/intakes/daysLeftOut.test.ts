import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { aCourse, aMember, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { TestDevice } from '../testing/createTestDevices';
import {
  addStockedCourse,
  createTestFamily,
  dailyAt,
  editCourse,
  settle,
  slotsOn,
} from '../testing/createTestFamily';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const daysLater = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000);
const day = (number: number) => addDays(FIRST_DAY, number);

describe('the days of an absence', () => {
  const aFamily = (course = {}) => aSnapshot({ members: [aMember()], medications: [aCourse(course)] });

  async function openAfter(days: number, family = aFamily()) {
    const test = await createTestStore(family);
    await test.store.getState().ensureRollingSlotsAndAlarms();
    daysLater(days);
    const { getState } = await test.restart();
    const past = getState().snapshot.intakeSlots.filter(({ dateIso }) => dateIso < todayIso());
    return { test, getState, days: past.map(({ dateIso }) => dateIso) };
  }

  it('are planned at the next start, as far back as a report reaches', async () => {
    expect((await openAfter(12)).days).toEqual(Array.from({ length: 12 }, (_, index) => day(index)));
    expect((await openAfter(200)).days).toHaveLength(8 + 90);
  });

  it('are planned whatever day was looked at before it', async () => {
    const test = await createTestStore(aFamily());
    await test.store.getState().ensureRollingSlotsAndAlarms();
    test.store.getState().setSelectedDate(day(14));
    await test.store.getState().setLanguage('RU');
    daysLater(12);
    const { snapshot } = (await test.restart()).getState();
    const past = snapshot.intakeSlots.filter(({ dateIso }) => dateIso < todayIso());
    expect(past).toHaveLength(12);
  });

  it('are planned also where the app stayed in the background', async () => {
    const { test } = await openAfter(0);
    daysLater(12);
    await test.store.getState().ensureRollingSlotsAndAlarms();
    const { intakeSlots } = test.store.getState().snapshot;
    expect(intakeSlots.filter(({ dateIso }) => dateIso < todayIso())).toHaveLength(12);
  });

  it('are not those of a pause that ended meanwhile', async () => {
    const resumesOn = { status: 'PAUSED', autoResumeDateIso: day(9) } as const;
    const { test } = await openAfter(0);
    await test.store.getState().setCourseStatus('course_paracetamol', 'PAUSED', resumesOn);
    daysLater(12);
    const { snapshot } = (await test.restart()).getState();
    const past = snapshot.intakeSlots.filter(({ dateIso }) => dateIso < todayIso());
    expect(past.map(({ dateIso }) => dateIso)).toEqual([day(9), day(10), day(11)]);
  });

  it('are those of a pause no longer than the coming week, too', async () => {
    const { test } = await openAfter(0);
    const resumesOn = { autoResumeDateIso: day(2) };
    await test.store.getState().setCourseStatus('course_paracetamol', 'PAUSED', resumesOn);
    daysLater(4);
    const { snapshot } = (await test.restart()).getState();
    const past = snapshot.intakeSlots.filter(({ dateIso }) => dateIso < todayIso());
    expect(past.map(({ dateIso }) => dateIso)).toEqual([day(2), day(3)]);
  });

  it('are no forgotten doses where an old backup was restored', async () => {
    const { test } = await openAfter(0);
    const backup = test.store.getState().exportLocalJson();
    daysLater(30);
    await test.store.getState().importLocalJson(backup);
    const { snapshot } = (await test.restart()).getState();
    expect(snapshot.intakeSlots.filter(({ dateIso }) => dateIso > day(7) && dateIso < todayIso())).toEqual(
      [],
    );
  });
});

describe('with an account, the days of an absence', () => {
  const pastOn = (device: TestDevice, courseId: string) =>
    slotsOn(device, courseId)
      .filter(({ dateIso }) => dateIso < todayIso())
      .map(({ dateIso, scheduledTimeIso }) => `${dateIso.slice(-2)} ${scheduledTimeIso}`);

  it('are planned where nobody else has planned them', async () => {
    const { anna, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId });
    await settle(anna);
    daysLater(11);
    await anna.restart();
    await vi.waitFor(() => expect(pastOn(anna, courseId)).toHaveLength(11));
  });

  it('are planned from the end of a pause on', async () => {
    const { anna, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId });
    await anna.state().setCourseStatus(courseId, 'PAUSED', { autoResumeDateIso: day(9) });
    await settle(anna);
    daysLater(11);
    await anna.restart();
    await vi.waitFor(() => expect(pastOn(anna, courseId)).toEqual(['12 08:00', '13 08:00']));
  });

  it('are planned once the server is reached, be it later or without a start', async () => {
    const { anna, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId });
    await settle(anna);
    daysLater(11);
    anna.network.state = 'is away';
    await anna.restart();
    await anna.restart();
    await settle(anna);
    expect(pastOn(anna, courseId)).toHaveLength(11);
    daysLater(11);
    await anna.state().ensureRollingSlotsAndAlarms();
    await settle(anna);
    expect(pastOn(anna, courseId)).toHaveLength(22);
  });

  it('are those that another device has planned by a newer course', async () => {
    const { anna, ben, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId });
    await settle(anna, ben);
    for (const time of ['09:00', '10:00']) {
      await editCourse(anna, courseId, { schedule: dailyAt(time) });
      daysLater(6);
      await anna.restart();
      await settle(anna);
    }
    const planned = pastOn(anna, courseId);
    expect(planned).toHaveLength(12);
    await ben.restart();
    await vi.waitFor(() => expect(pastOn(ben, courseId)).toEqual(planned));
    await settle(ben, anna);
    expect([pastOn(ben, courseId), pastOn(anna, courseId)]).toEqual([planned, planned]);
  });
});
