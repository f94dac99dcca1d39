import { afterEach, expect, it, vi } from 'vitest';
import { pageMove } from './pageMove';

afterEach(() => void vi.unstubAllGlobals());

it.each([
  { height: 800, scale: 1, offsetTop: 0, moved: 0 },
  { height: 500, scale: 1, offsetTop: 180, moved: 180 },
  // Enlarged by two fingers: without a keyboard the user alone has moved it,
  { height: 400, scale: 2, offsetTop: 300, moved: 0 },
  // and above one he can move it from the very top of a sheet to its end.
  { height: 250, scale: 2, offsetTop: 0, moved: 0 },
  { height: 250, scale: 2, offsetTop: 275, moved: 150 },
  { height: 250, scale: 2, offsetTop: 550, moved: 300 },
])('of a page of 800, $height are seen at $scale times its size, from $offsetTop on', (given) => {
  const { moved, ...visualViewport } = given;
  vi.stubGlobal('window', { innerHeight: 800, visualViewport });
  expect(pageMove()).toBe(moved);
});
