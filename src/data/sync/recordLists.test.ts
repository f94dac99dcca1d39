/*
 * Checks that edits by id land at the right position and leave the given list alone. Both cases
 * start from one list in which the id "b" occurs twice.
 */
import { expect, it } from 'vitest';
import { editRecords } from './recordLists';

const list = [{ id: 'a' }, { id: 'b', note: 'old' }, { id: 'c' }, { id: 'b', note: 'twin' }];

it('replaces the first record of an id in its place, and adds a new one at the end', () => {
  const edit = editRecords(list);
  edit.upsertById({ id: 'b', note: 'new' });
  edit.upsertById({ id: 'd' });
  edit.upsertById({ id: 'd', note: 'again' });
  expect(edit.result()).toEqual([
    { id: 'a' },
    { id: 'b', note: 'new' },
    { id: 'c' },
    { id: 'b', note: 'twin' },
    { id: 'd', note: 'again' },
  ]);
  expect(list).toHaveLength(4);
});

it('removes every record of an id; one that comes back stands at the end', () => {
  const edit = editRecords(list);
  edit.removeById('b');
  edit.removeById('unknown');
  expect(edit.result()).toEqual([{ id: 'a' }, { id: 'c' }]);
  // The removal covers the positions below 4, the length at that moment. The returning record gets
  // position 4 and so passes the filter.
  edit.upsertById({ id: 'b', note: 'back' });
  expect(edit.result()).toEqual([{ id: 'a' }, { id: 'c' }, { id: 'b', note: 'back' }]);
});
