import { act, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { MarqueeText } from './MarqueeText';
import { slideDuration } from './MarqueeTrack';

vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

// jsdom lays nothing out: the box is 150 wide, and every text in it as wide as the test says.
let textWidth = 0;
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private report: (entries: { target: Element }[]) => void) {}
      observe(target: Element) {
        this.report([{ target }]);
      }
      unobserve() {}
    },
  );
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockImplementation(function (this: HTMLElement) {
    return this.dataset.testid === 'name' ? 150 : textWidth;
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function show(width: number) {
  textWidth = width;
  render(<MarqueeText text="Магния гидроксид" testID="name" />);
  act(() => void vi.runOnlyPendingTimers());
}

describe('MarqueeText', () => {
  it('stands still up to three pixels too wide, and slides beyond', () => {
    show(153);
    expect(screen.queryByTestId('name-track')).toBeNull();
  });

  it('slides a text that is wider, and reads it out once', () => {
    show(154);
    expect(screen.getByTestId('name-track')).toBeTruthy();
    const spoken = screen
      .getAllByText('Магния гидроксид')
      .filter((copy) => !copy.closest('[aria-hidden="true"]'));
    expect(spoken).toHaveLength(1);
  });
});

it.each([
  [242, 34, 7118],
  [72, 34, 2200],
  [242, 10, 16133],
])('slides %i px at %i px a second in %i ms', (distance, speed, duration) => {
  expect(slideDuration(distance, speed)).toBe(duration);
});
