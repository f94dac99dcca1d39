/*
 * Draws a thousand identifiers, checks their shape, and expects no two to share their first eight
 * hex digits.
 */
import { expect, it } from 'vitest';
import { generateClientUuid } from './ids';

it('makes identifiers whose first eight characters alone tell records apart', () => {
  const ids = Array.from({ length: 1000 }, generateClientUuid);
  for (const id of ids) expect(id).toMatch(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/);
  expect(new Set(ids.map((id) => id.slice(0, 8))).size).toBe(1000);
});
