import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { useWatchedPresses } from '../presses/useWatchedPresses';
import { ScreenHeader } from './ScreenHeader';

it('goes back by one screen when its arrow is pressed twice', () => {
  renderHook(useWatchedPresses);
  const onBack = vi.fn();
  render(<ScreenHeader title="Course" onBack={onBack} />);
  const arrow = screen.getByRole('button');
  fireEvent.click(arrow, { detail: 1 });
  fireEvent.click(arrow, { detail: 2 });
  expect(onBack).toHaveBeenCalledTimes(1);
});
