/*
 * Checks how a draft is opened from the stored focus and how toggling a member turns it into a
 * custom choice, with 'anna' as the viewer throughout.
 */
import { expect, it } from 'vitest';
import { openFocusDraft, toggleDraftMember } from './focusDraft';

it('the first change turns a preset into the same choice with that change', () => {
  const draft = openFocusDraft(
    { preset: 'MY_CARE', customMemberIds: ['old'] },
    ['anna', 'tom', 'cat'],
    'anna',
  );
  // The stored 'old' is gone because under a preset the resolved ids count, less the viewer.
  expect(draft).toEqual({ preset: 'MY_CARE', customMemberIds: ['tom', 'cat'] });
  expect(toggleDraftMember(draft, ['anna', 'tom', 'cat'], 'anna', 'tom')).toEqual({
    preset: 'CUSTOM',
    customMemberIds: ['cat'],
  });
  expect(toggleDraftMember({ ...draft, preset: 'ONLY_ME' }, ['anna'], 'anna', 'peter')).toEqual({
    preset: 'CUSTOM',
    customMemberIds: ['peter'],
  });
});

it('an own choice keeps members who are not visible now', () => {
  const stored = { preset: 'CUSTOM' as const, customMemberIds: ['private', 'tom'] };
  // 'private' is not among the resolved ids, yet it stays.
  const draft = openFocusDraft(stored, ['anna', 'tom'], 'anna');
  expect(toggleDraftMember(draft, ['anna', 'tom'], 'anna', 'tom').customMemberIds).toEqual(['private']);
});
