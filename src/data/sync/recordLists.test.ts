import { expect, it } from 'vitest';
import { removeById, upsertById } from './recordLists';

const list = [{ id: 'a' }, { id: 'b', note: 'old' }, { id: 'c' }];

it('replaces a record in its place, and adds a new one at the end', () => {
  expect(upsertById(list, { id: 'b', note: 'new' })).toEqual([
    { id: 'a' },
    { id: 'b', note: 'new' },
    { id: 'c' },
  ]);
  expect(upsertById(list, { id: 'd' }).at(-1)).toEqual({ id: 'd' });
  expect(removeById(list, 'b')).toEqual([{ id: 'a' }, { id: 'c' }]);
  expect(list).toHaveLength(3);
});
