/*
 * Renders the controls in a browser-like DOM and checks them through roles, names and computed
 * styles, much as a user or a screen reader meets them. The controls get their values as props and
 * the callbacks are mocks, so a test sees both what is reported and that the display waits for the
 * caller. Where a state matters, the same element is rendered again with other props instead of
 * being mounted anew.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { View } from 'react-native';
import { describe, expect, it, vi } from 'vitest';
import { lightPalette } from '@/design/palettes';
import { Button } from './Button';
import { Checkbox } from './Checkbox';
import { Chip } from './Chip';
import { KeyboardFormContext } from './keyboardFormContext';
import { ProgressBar } from './ProgressBar';
import { RadioButton } from './RadioButton';
import { TextInputField } from './TextInputField';
import { ToggleSwitch } from './ToggleSwitch';

describe('Button', () => {
  it('calls back when it is pressed, and not while it is loading', () => {
    const onPress = vi.fn();
    const { rerender } = render(<Button label="Сохранить" trailingIcon="sys-add" onPress={onPress} />);
    fireEvent.click(screen.getByRole('button', { name: 'Сохранить' }));
    expect(onPress).toHaveBeenCalledTimes(1);
    expect(screen.getByTestId('kalvio-icon-sys-add')).toBeTruthy();

    rerender(<Button label="Сохранить" trailingIcon="sys-add" onPress={onPress} loading />);
    // The name must survive loading, so that a screen reader still knows which button is busy.
    const button = screen.getByRole('button', { name: 'Сохранить', busy: true });
    fireEvent.click(button);
    // Still one call, the one from before: the click on the loading button did not count.
    expect(onPress).toHaveBeenCalledTimes(1);
    expect(button.getAttribute('aria-disabled')).toBe('true');
    expect(screen.queryByTestId('kalvio-icon-sys-add')).toBeNull();
  });
});

describe('Chip', () => {
  it('marks the selected one with a tick, unless a picture stands there', () => {
    // A function, so that each check searches the page as it is after the latest render.
    const tick = () => screen.queryByTestId('kalvio-icon-sys-confirm');
    const { rerender } = render(<Chip label="Все" selected />);
    expect(screen.getByRole('button', { name: 'Все', pressed: true })).toBeTruthy();
    expect(tick()).toBeTruthy();
    rerender(<Chip label="Все" selected icon="form-drops" />);
    // An icon takes the place of the tick, and so does any `leading` element below; the chip is
    // selected throughout.
    expect(tick()).toBeNull();
    rerender(<Chip label="Все" selected leading={<View />} />);
    expect(tick()).toBeNull();
  });

  it('takes a blank label for none', () => {
    // The label is two spaces, so the name can only come from `accessibilityLabel`.
    render(<Chip label="  " accessibilityLabel="Анна" selected leading={<View />} />);
    const chip = screen.getByRole('button', { name: 'Анна' });
    expect(chip.textContent).toBe('');
    // Without a text the chip must still be wide enough for a finger.
    expect(getComputedStyle(chip).minWidth).toBe('48px');
    expect(getComputedStyle(chip).borderLeftWidth).toBe('2px');
  });
});

describe('TextInputField', () => {
  it('shows the error instead of the hint', () => {
    const { rerender } = render(<TextInputField label="Имя" hint="Как в паспорте" />);
    expect(screen.getByText('Как в паспорте')).toBeTruthy();
    // Passes no `invalid`, so the last check also covers its default, which follows from the
    // error.
    rerender(<TextInputField label="Имя" hint="Как в паспорте" error="Введите имя" />);
    expect(screen.getByRole('alert').textContent).toBe('Введите имя');
    expect(screen.queryByText('Как в паспорте')).toBeNull();
    expect(screen.getByLabelText('Имя').getAttribute('aria-invalid')).toBe('true');
  });

  it('asks its form to keep the whole field in view, then tells the caller', () => {
    const calls: string[] = [];
    // Both callbacks write into one list, which makes their order visible; two separate mocks
    // would show only that each was called.
    const ensureVisible = vi.fn(() => calls.push('form'));
    render(
      <KeyboardFormContext value={{ ensureVisible }}>
        <TextInputField label="Имя" testID="name" onFocus={() => calls.push('caller')} />
      </KeyboardFormContext>,
    );
    fireEvent.focus(screen.getByTestId('name'));
    expect(calls).toEqual(['form', 'caller']);
    // The label's parent is the outer block. Handing over the input alone could leave the label or
    // the error out of view.
    expect(ensureVisible).toHaveBeenCalledWith(screen.getByText('Имя').parentElement);
  });

  it('has lost its focused look when the caller hears of the blur', () => {
    render(<TextInputField label="Имя" testID="name" />);
    const input = screen.getByTestId('name');
    // The border belongs to the box, which is the direct parent of the input; a wrapper between
    // the two would make this read the wrong element.
    const border = () => getComputedStyle(input.parentElement ?? input).borderLeftWidth;
    fireEvent.focus(input);
    expect(border()).toBe('1.5px');
    fireEvent.blur(input);
    expect(border()).toBe('1px');
  });
});

describe('selection rows', () => {
  it('report the opposite value by click and by space bar, and hold none', () => {
    const onToggle = vi.fn();
    render(<Checkbox label="Согласие" checked onToggle={onToggle} />);
    const box = screen.getByRole('checkbox', { name: 'Согласие', checked: true });
    fireEvent.click(box);
    // A key press sends no click of its own in this environment, so the space bar has to be tried
    // separately.
    fireEvent.keyDown(box, { key: ' ' });
    // Twice false, because `checked` stays true here. A checkbox that kept its own state would
    // report false and then true.
    expect(onToggle.mock.calls).toEqual([[false], [false]]);
    expect(box.getAttribute('aria-checked')).toBe('true');
  });

  it('select a radio button', () => {
    const onSelect = vi.fn();
    render(<RadioButton label="Каждый день" selected={false} onSelect={onSelect} />);
    fireEvent.click(screen.getByRole('radio', { name: 'Каждый день', checked: false }));
    expect(onSelect).toHaveBeenCalledTimes(1);
  });

  it('leave a disabled switch alone', () => {
    const onValueChange = vi.fn();
    // Makes both renders differ in `disabled` alone.
    const row = (disabled: boolean) => (
      <ToggleSwitch label="Звук" value={false} onValueChange={onValueChange} disabled={disabled} />
    );
    const { rerender } = render(row(true));
    const control = screen.getByRole('switch', { name: 'Звук' });
    fireEvent.click(control);
    fireEvent.keyDown(control, { key: ' ' });
    // The texts of the row must not act as a second way to the switch.
    fireEvent.click(screen.getByText('Звук'));
    expect(onValueChange).not.toHaveBeenCalled();
    rerender(row(false));
    fireEvent.click(control);
    // The same element works again after the new render, so the silence before came from
    // `disabled` and not from a missing handler.
    expect(onValueChange).toHaveBeenCalledWith(true);
  });
});

// Progress is a share of one, held between 0 and 1 and rounded to whole percent: 0.456 is 45.6 %,
// shown as 46. What is not a number counts as 0.
it.each([
  [1.3, '100'],
  [-0.2, '0'],
  [0.456, '46'],
  [Number.NaN, '0'],
])('ProgressBar draws and reports %s as %s percent', (progress, percent) => {
  render(<ProgressBar label="Stock" progress={progress} tone="success" />);
  const bar = screen.getByRole('progressbar');
  // The coloured part is the first child of the bar, and its width has to agree with the value
  // that is announced.
  const fill = getComputedStyle(bar.firstElementChild ?? bar);
  expect(bar.getAttribute('aria-valuenow')).toBe(percent);
  expect(fill.width).toBe(`${percent}%`);
  // Computed styles give colours in decimal. This pins the hex value, whose pairs 14, 6C and 2E
  // are the 20, 108 and 46 of the next check.
  expect(lightPalette.success).toBe('#146C2E');
  expect(fill.backgroundColor).toBe('rgb(20, 108, 46)');
});
