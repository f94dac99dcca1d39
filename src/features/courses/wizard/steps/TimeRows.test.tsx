import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, it } from 'vitest';
import { TimeRows } from './TimeRows';

function Rows() {
  const [times, setTimes] = useState(['08:30', '14:00', '20:30']);
  return (
    <TimeRows
      times={times}
      labelOf={(index) => `Dose ${index + 1}`}
      addLabel="Add"
      offeredTimes={[]}
      onChange={setTimes}
    />
  );
}

it('removes one time, also when its button is pressed twice and the next one has taken its place', () => {
  render(<Rows />);
  const pressFirst = () => fireEvent.click(screen.getAllByRole('button', { name: 'Remove time' })[0]);
  pressFirst();
  pressFirst();
  expect(screen.getByTestId('wizard-time-0').textContent).toContain('14:00');
  expect(screen.getByTestId('wizard-time-1').textContent).toContain('20:30');
});
