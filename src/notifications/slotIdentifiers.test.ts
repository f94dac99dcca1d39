import { expect, it } from 'vitest';
import {
  computeSlotNotificationIdentifiers,
  extractCareEventIdFromAlarm,
  requestCodeForSlot,
  stringHash32,
  toForeignId,
} from './slotIdentifiers';

/** The same numbers by way of integers without a limit. */
const exact = {
  hash: (text: string) =>
    BigInt.asIntN(
      32,
      [...Array(text.length).keys()].reduce((sum, index) => sum * 31n + BigInt(text.charCodeAt(index)), 0n),
    ),
  low30: (value: bigint) => BigInt.asUintN(30, value),
  courseId(text: string) {
    const hash = exact.hash(text);
    return (exact.low30(hash < 0n ? -hash : hash) % 900_000_000n) + 10_000n;
  },
};

const ids = [
  '',
  'abc',
  'slot_course_k3v9q2m1_2025-03-14_0830',
  'care_care_x7p4w2n8',
  'слот_приём_08:30',
  'pill 💊 at noon',
  // Hashes to -2^31, whose absolute value needs more than 32 bits.
  'polygenelubricants',
  'z'.repeat(200),
];

it.each(ids)('computes the codes of %j as exact integers do', (id) => {
  const hash = exact.hash(id);
  expect(stringHash32(id)).toBe(Number(hash));
  expect(requestCodeForSlot(id, false)).toBe(Number(exact.low30(hash)));
  expect(requestCodeForSlot(id, true)).toBe(Number(exact.low30(hash) ^ 0x20000001n));
  expect(requestCodeForSlot(id, true, true)).toBe(Number(exact.low30(exact.low30(hash) ^ 0x10000003n)));
});

it('lists every identifier of a slot in order', () => {
  const slotId = 'slot_course_k3v9q2m1_2025-03-14_0830';
  const ofSlot = [
    `kalvio_${slotId}_pri`,
    `kalvio_${slotId}_pre`,
    `kalvio_${slotId}_rep`,
    ...[967364543, 967363543, 754818690, 698928084, 1023254145, 430492630, 217947779].map(toForeignId),
  ];
  expect(computeSlotNotificationIdentifiers({ slotId: ` ${slotId} `, dateIso: '2025-03-14' })).toEqual(
    ofSlot,
  );

  const ofCourse = [
    519191460, 153326477, 477546200, 821312754, 631335335, 652145763, 864788790, 652145762, 864788791,
  ];
  expect(
    computeSlotNotificationIdentifiers({
      slotId,
      medicationId: 'course_k3v9q2m1',
      dateIso: '2025-03-14',
      scheduledTime: '08:30',
    }),
  ).toEqual([...ofSlot, ...ofCourse.map(toForeignId)]);
  expect(computeSlotNotificationIdentifiers({ slotId: ' ' })).toEqual([]);
});

it('computes the ids made of course, date and time as exact integers do', () => {
  for (const medicationId of ids.filter(Boolean)) {
    const [dateIso, scheduledTime] = ['2026-02-28', '21:05'];
    const listed = computeSlotNotificationIdentifiers({ slotId: 's', medicationId, dateIso, scheduledTime });
    for (const kind of ['pre', 'primary', 'repeat_1', 'repeat_2']) {
      const id = exact.courseId(`${medicationId}|${dateIso}|${scheduledTime}|${kind}`);
      expect(listed).toContain(toForeignId(Number(id)));
      expect(listed).toContain(toForeignId(Number(exact.low30(id ^ 0x15555555n))));
    }
  }
});

it('leaves out a primary code of 0', () => {
  // A text whose hash is 0 without being empty.
  expect(computeSlotNotificationIdentifiers({ slotId: '\0' }).slice(3, 5)).toEqual(
    [1000, 0x10000003].map(toForeignId),
  );
});

it.each([
  ['care_care_x7p4w2n8', undefined, 'care_x7p4w2n8'],
  ['care_x7p4w2n8', ' event ', 'event'],
  [' care_a ', ' ', 'a'],
  ['a', null, 'a'],
])('finds the care event of the alarm %j, %j', (slotId, medicationId, eventId) => {
  expect(extractCareEventIdFromAlarm(slotId, medicationId)).toBe(eventId);
});
