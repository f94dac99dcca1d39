import { expect, it } from 'vitest';
import { avatarInitials } from './avatarInitials';

it.each([
  ['анна мария петрова', undefined, 'АМ'],
  ['Анна', '', 'А'],
  ['Анна', ' ап ', 'ап'],
  ['  ', undefined, '?'],
  ['𝒜nna Berg', undefined, '𝒜B'],
])('"%s" with the initials "%s" shows "%s"', (name, initials, shown) => {
  expect(avatarInitials(name, initials)).toBe(shown);
});
