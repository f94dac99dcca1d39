import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { Button } from '../controls/Button';
import { SettingsCollapsibleRow } from './SettingsCollapsibleRow';
import { SettingsDropdownRow } from './SettingsDropdownRow';
import { SettingsGroup } from './SettingsGroup';
import { SettingsRow } from './SettingsRow';

const chevron = () => screen.queryByTestId('kalvio-icon-sys-chevron-right');

it('SettingsRow is a button with a chevron only when it opens something', () => {
  const { rerender } = render(<SettingsRow title="Language" rightValue="Қазақша" />);
  expect(screen.queryByRole('button')).toBeNull();
  expect(chevron()).toBeNull();

  const onPress = vi.fn();
  rerender(<SettingsRow title="Language" rightValue="Қазақша" onPress={onPress} />);
  expect(chevron()).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Language Қазақша' }));
  expect(onPress).toHaveBeenCalledExactlyOnceWith();
});

it('SettingsDropdownRow reports the choice, and leaves value and list to its caller', () => {
  const onSelect = vi.fn();
  const onToggle = vi.fn();
  const row = (changes: { value?: string; disabled?: boolean }) => (
    <SettingsDropdownRow
      icon="nav-settings"
      title="Theme"
      value="LIGHT"
      options={[
        { key: 'LIGHT', label: 'Light' },
        { key: 'DARK', label: 'Dark', testID: 'at-night' },
      ]}
      expanded
      onToggle={onToggle}
      onSelect={onSelect}
      testID="theme"
      {...changes}
    />
  );
  const { rerender } = render(row({}));
  expect(screen.getByTestId('theme-menu')).toBeTruthy();
  fireEvent.click(screen.getByTestId('at-night'));
  expect(onSelect).toHaveBeenCalledExactlyOnceWith('DARK');
  expect(onToggle).not.toHaveBeenCalled();
  expect(screen.getByRole('radio', { checked: true })).toBe(screen.getByTestId('theme-option-LIGHT'));

  // A value that is not offered any more.
  rerender(row({ value: 'SEPIA' }));
  expect(screen.getByTestId('theme').textContent).toContain('Light');
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();

  rerender(row({ disabled: true }));
  expect(screen.queryByTestId('theme-menu')).toBeNull();
  expect(screen.getByTestId('theme').getAttribute('aria-expanded')).toBe('false');
  fireEvent.click(screen.getByTestId('theme'));
  expect(onToggle).not.toHaveBeenCalled();
});

it('SettingsCollapsibleRow does not fold when the button beside it is pressed', () => {
  const onToggle = vi.fn();
  const onPress = vi.fn();
  render(
    <SettingsGroup title="Reminders">
      <SettingsCollapsibleRow
        icon="nav-notifications"
        title="Quiet hours"
        expanded
        onToggle={onToggle}
        rightExtra={<Button label="Test" onPress={onPress} />}
        testID="quiet"
      >
        <Text>From 22:00</Text>
      </SettingsCollapsibleRow>
    </SettingsGroup>,
  );
  expect(screen.getByText('From 22:00')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Test' }));
  expect([onPress.mock.calls.length, onToggle.mock.calls.length]).toEqual([1, 0]);
  fireEvent.click(screen.getByTestId('quiet'));
  expect(onToggle).toHaveBeenCalledTimes(1);
});
