import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { DoseSelector } from './DoseSelector';

beforeEach(() => void syncI18nLocale('ru'));

const RULE = { min: 0.25, max: 2, decimals: 3, unit: 'TABLET' } as const;

function Dose({ onChange }: { onChange: (value: number) => void }) {
  const [dose, setDose] = useState<{ value: number; typed: string | null }>({ value: 1, typed: null });
  const change = (value: number, typed: string | null) => {
    onChange(value);
    setDose({ value, typed });
  };
  return <DoseSelector {...dose} unit="табл." rule={RULE} presets={[0.5, 2.5]} onChange={change} />;
}

it('takes a dose as people type it, and leaves in the field what is none', () => {
  const onChange = vi.fn();
  render(<Dose onChange={onChange} />);
  const field = screen.getByLabelText<HTMLInputElement>('Количество (табл.)');
  const type = (text: string) => fireEvent.change(field, { target: { value: text } });

  type('1,');
  type('1,5');
  expect(field.value).toBe('1,5');
  type('1,52,');
  expect(onChange).toHaveBeenLastCalledWith(1.5);
  fireEvent.focus(field);
  fireEvent.blur(field);
  expect(field.value).toBe('1,52,');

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
  fireEvent.focus(field);
  type('0,');
  expect(screen.queryByRole('alert')).toBeNull();
  type('0,1');
  expect(screen.getByRole('alert').textContent).toMatch(/^Введите дозу от 0,25 до 2 таб/);
  type('0,5');
  expect(screen.queryByRole('alert')).toBeNull();
  type('25');
  expect(screen.getByRole('alert')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Увеличить дозу' }));
  expect(screen.queryByRole('alert')).toBeNull();
});
