import { describe, expect, it } from 'vitest';
import { computeCabinetMetaDigest, computeEntityDigest, hashText } from './entityDigest';

const consumers = [
  { courseId: 'course_b', memberId: 'm', dailyConsumption: 1, isPrn: false, updatedAtEpochMs: 1 },
  { courseId: 'course_a', memberId: 'm', dailyConsumption: 2, isPrn: true, updatedAtEpochMs: 2 },
];
const medicine = {
  id: 'cab_1',
  name: 'Iron',
  remainingUnits: 10,
  batches: [{ id: 'b' }],
  activeConsumers: consumers,
};

it('hashes as every version of the app does, or all records would be sent again', () => {
  expect(hashText('abc')).toBe('1a47e90b89b6d0b0');
  expect(hashText('')).toBe('811c9dc59e3779b1');
  // {"a":[1.5,null,{"b":"Ж\n"}],"z":null}
  expect(computeEntityDigest({ z: null, y: undefined, a: [1.5, undefined, { b: 'Ж\n' }] })).toBe(
    hashText('{"a":[1.5,null,{"b":"Ж\\n"}],"z":null}'),
  );
});

describe('a digest', () => {
  it('minds values, not the order of the members', () => {
    const digest = computeEntityDigest({ id: '1', note: 'x' });
    expect(computeEntityDigest({ note: 'x', id: '1' })).toBe(digest);
    expect(computeEntityDigest({ note: 'y', id: '1' })).not.toBe(digest);
  });

  it('tells a missing member from an empty one', () => {
    expect(computeEntityDigest({ id: '1', note: null })).not.toBe(computeEntityDigest({ id: '1' }));
  });

  it('of a medicine minds who uses it, not when or in which order', () => {
    const digest = computeEntityDigest(medicine, 'cabinet_medicine');
    const seenLater = consumers.map((consumer) => ({ ...consumer, updatedAtEpochMs: 9 })).reverse();
    expect(computeEntityDigest({ ...medicine, activeConsumers: seenLater }, 'cabinet_medicine')).toBe(digest);
    expect(
      computeEntityDigest({ ...medicine, activeConsumers: [consumers[0]] }, 'cabinet_medicine'),
    ).not.toBe(digest);
  });

  it('of a medicine without its stock stays when only the stock changes', () => {
    const used = { ...medicine, remainingUnits: 9, batches: [] };
    expect(computeEntityDigest(used, 'cabinet_medicine')).not.toBe(
      computeEntityDigest(medicine, 'cabinet_medicine'),
    );
    expect(computeCabinetMetaDigest(used)).toBe(computeCabinetMetaDigest(medicine));
    expect(computeCabinetMetaDigest({ ...used, name: 'Zinc' })).not.toBe(computeCabinetMetaDigest(medicine));
  });
});
