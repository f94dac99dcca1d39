import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { DoseSelector } from './DoseSelector';

beforeEach(() => void syncI18nLocale('ru'));

function Dose({ onChange }: { onChange: (value: number) => void }) {
  const [value, setValue] = useState(1);
  const change = (next: number) => {
    onChange(next);
    setValue(next);
  };
  return <DoseSelector value={value} unit="табл." max={2} presets={[0.5, 2.5]} onChange={change} />;
}

it('takes a dose as people type it, and forgets what is none', () => {
  const onChange = vi.fn();
  render(<Dose onChange={onChange} />);
  const field = screen.getByLabelText<HTMLInputElement>('Количество (табл.)');
  const type = (text: string) => fireEvent.change(field, { target: { value: text } });

  type('1,');
  type('1,5');
  expect(field.value).toBe('1,5');
  type('1,52,');
  expect(onChange.mock.calls).toEqual([[1], [1.5]]);
  fireEvent.focus(field);
  fireEvent.blur(field);
  expect(field.value).toBe('1.5');

  fireEvent.click(screen.getByRole('button', { name: 'Увеличить дозу' }));
  expect(field.value).toBe('2');
  // A preset counts as it is, whatever the range says.
  fireEvent.click(screen.getByRole('button', { name: '2,5 табл.', pressed: false }));
  expect(onChange).toHaveBeenLastCalledWith(2.5);
  expect(screen.getByRole('button', { name: '2,5 табл.', pressed: true })).toBeTruthy();
});

it('says what doses are possible when another is typed, but not while it may still become one', () => {
  render(<Dose onChange={vi.fn()} />);
  const field = screen.getByLabelText('Количество (табл.)');
  const type = (text: string) => fireEvent.change(field, { target: { value: text } });
  type('0,');
  expect(screen.queryByRole('alert')).toBeNull();
  type('0,1');
  expect(screen.getByRole('alert').textContent).toBe('0,25–2 табл.');
  type('0,5');
  expect(screen.queryByRole('alert')).toBeNull();
  type('25');
  expect(screen.getByRole('alert')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Увеличить дозу' }));
  expect(screen.queryByRole('alert')).toBeNull();
});
