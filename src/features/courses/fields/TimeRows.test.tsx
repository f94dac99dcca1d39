import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, it } from 'vitest';
import { useWatchedPresses } from '@/components/presses/useWatchedPresses';
import { TimeRows } from './TimeRows';

function Rows() {
  const [rows, setRows] = useState(['08:30', '14:00', '20:30'].map((time) => ({ time })));
  return (
    <TimeRows
      rows={rows}
      labelOf={(index) => `Dose ${index + 1}`}
      addLabel="Add"
      nextRow={undefined}
      testIDOf={(index) => `time-${index}`}
      onChange={setRows}
    />
  );
}

it('removes one time, also when its button is pressed twice and the next one has taken its place', () => {
  renderHook(useWatchedPresses);
  render(<Rows />);
  for (const detail of [1, 2])
    fireEvent.click(screen.getAllByRole('button', { name: 'Remove time' })[0], { detail });
  expect(screen.getByTestId('time-0').textContent).toContain('14:00');
  expect(screen.getByTestId('time-1').textContent).toContain('20:30');
});
