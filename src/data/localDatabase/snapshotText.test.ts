import { expect, it } from 'vitest';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { createLargeFamily } from '../../../tests/fixtures/largeFamily';
import { createSnapshotWriter } from './snapshotText';

const family = createLargeFamily({ slots: 700 });
const { intakeSlots } = family;
const withNote = (note: string): AppSnapshot => ({
  ...family,
  intakeSlots: intakeSlots.map((slot, index) => (index === 300 ? { ...slot, note } : slot)),
});

it.each<[string, AppSnapshot]>([
  ['a changed record', withNote('"Ж" \\')],
  ['new records', { ...family, intakeSlots: [...intakeSlots, ...intakeSlots.slice(0, 80)] }],
  ['fewer records', { ...family, intakeSlots: intakeSlots.slice(0, 250), members: [] }],
  ['another order', { ...family, intakeSlots: intakeSlots.toReversed() }],
  ['a missing field', { ...family, familySettings: undefined }],
])('writes %s whole, whatever it wrote before', (_, changed) => {
  const write = createSnapshotWriter();
  for (const snapshot of [family, changed, family])
    expect(JSON.stringify(JSON.parse(write(snapshot)))).toBe(JSON.stringify(snapshot));
});

it('leaves the text around a small change where it was, for the database to skip', () => {
  const write = createSnapshotWriter();
  const before = write(family);
  const after = write(withNote('x'));
  expect(after).not.toBe(before);
  expect(after).toHaveLength(before.length);
  expect(after.slice(-50_000)).toBe(before.slice(-50_000));
});
