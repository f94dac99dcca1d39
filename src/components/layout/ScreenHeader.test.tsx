import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ScreenHeader } from './ScreenHeader';

it('goes back by one screen when its arrow is pressed twice', () => {
  const onBack = vi.fn();
  render(<ScreenHeader title="Course" onBack={onBack} />);
  const arrow = screen.getByRole('button');
  fireEvent.click(arrow);
  fireEvent.click(arrow);
  expect(onBack).toHaveBeenCalledTimes(1);
});
