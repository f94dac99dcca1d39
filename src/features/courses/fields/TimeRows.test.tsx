import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { TimeRows } from './TimeRows';

afterEach(() => void vi.restoreAllMocks());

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
  // Drawing anew may take a busy machine longer than a double press does.
  vi.spyOn(performance, 'now').mockReturnValue(0);
  render(<Rows />);
  const pressFirst = () => fireEvent.click(screen.getAllByRole('button', { name: 'Remove time' })[0]);
  pressFirst();
  pressFirst();
  expect(screen.getByTestId('time-0').textContent).toContain('14:00');
  expect(screen.getByTestId('time-1').textContent).toContain('20:30');
});
