import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { appState } from '@/platform/appState';
import type { ForegroundState } from '@/platform/appState/types';
import { afterDrawing, afterNextPaint } from './afterNextPaint';

let drawFrame = () => {};
let changeAppState = (_: ForegroundState) => {};

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('requestAnimationFrame', (callback: () => void) => {
    drawFrame = callback;
  });
  vi.spyOn(appState, 'onChange').mockImplementation((listener) => {
    changeAppState = listener;
    return () => {};
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

async function isOverAfter(step: () => void): Promise<boolean> {
  let isOver = false;
  afterNextPaint().then(() => {
    isOver = true;
  });
  step();
  await vi.advanceTimersByTimeAsync(0);
  return isOver;
}

it('waits for the frame that shows the change', async () => {
  expect(await isOverAfter(() => {})).toBe(false);
  expect(await isOverAfter(() => drawFrame())).toBe(true);
});

it('does not wait where nothing is drawn, or when the user leaves the app', async () => {
  expect(await isOverAfter(() => changeAppState('background'))).toBe(true);
  expect(await isOverAfter(() => vi.advanceTimersByTime(100))).toBe(true);
  vi.spyOn(appState, 'current').mockReturnValue('background');
  expect(await isOverAfter(() => {})).toBe(true);
});

it.each([
  ['comes to rest', (rest: () => void) => rest()],
  ['never comes to rest', () => vi.advanceTimersByTime(600)],
  ['is left', () => changeAppState('background')],
])('waits beyond the first picture, and goes on when the app %s', async (_, end) => {
  let rest = () => {};
  vi.stubGlobal('requestIdleCallback', (callback: () => void) => {
    rest = callback;
  });
  const isOver = vi.fn();
  afterDrawing().then(isOver);
  drawFrame();
  await vi.advanceTimersByTimeAsync(200);
  expect(isOver).not.toHaveBeenCalled();

  end(rest);
  await vi.advanceTimersByTimeAsync(0);
  expect(isOver).toHaveBeenCalled();
});
