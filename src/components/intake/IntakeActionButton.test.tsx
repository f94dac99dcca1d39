import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { IntakeActionButton } from './IntakeActionButton';

beforeEach(() => void syncI18nLocale('en'));

it('"details" shows its icon alone until it has a label, and is named either way', () => {
  const { rerender } = render(<IntakeActionButton about="Aspirin" kind="details" />);
  const button = () => screen.getByRole('button');
  expect(button().textContent).toBe('');
  expect(getComputedStyle(button()).width).toBe('36px');
  expect(button().getAttribute('aria-label')).toBe('Intake details, Aspirin');
  rerender(<IntakeActionButton about="Aspirin" kind="details" label="More" />);
  expect(screen.getByRole('button', { name: 'More, Aspirin' }).textContent).toBe('More');
});

it('a main action is raised until it is disabled, and then ignores presses', () => {
  const onPress = vi.fn();
  const show = (disabled: boolean) => (
    <IntakeActionButton
      about="Aspirin"
      kind="take"
      label="Took 2"
      accessibilityLabel="Mark as taken"
      disabled={disabled}
      onPress={onPress}
    />
  );
  const { rerender } = render(show(false));
  const button = screen.getByRole('button', { name: 'Mark as taken, Aspirin' });
  expect(getComputedStyle(button).borderBottomWidth).toBe('2px');
  fireEvent.click(button);
  rerender(show(true));
  expect(getComputedStyle(button).borderBottomWidth).toBe('1px');
  fireEvent.click(button);
  expect(onPress).toHaveBeenCalledExactlyOnceWith();
});
