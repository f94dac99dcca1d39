import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { Button } from '../controls/Button';
import { TextInputField } from '../controls/TextInputField';
import { useWatchedPresses } from '../presses/useWatchedPresses';
import { BottomSheet } from './BottomSheet';
import { ConfirmDialog } from './ConfirmDialog';

beforeEach(() => void syncI18nLocale('en'));

/** Opens the sheet from a button, as screens do. */
function ScreenWithSheet({ onClose, children }: { onClose: () => void; children?: ReactNode }) {
  const [open, setOpen] = useState(false);
  const close = () => {
    onClose();
    setOpen(false);
  };
  return (
    <PhoneWindow>
      <Button label="Filter" onPress={() => setOpen(true)} />
      <BottomSheet visible={open} title="Members" onClose={close}>
        {open && <Text>Anna</Text>}
        {children}
      </BottomSheet>
    </PhoneWindow>
  );
}

function openSheet() {
  const opener = screen.getByRole('button', { name: 'Filter' });
  opener.focus();
  fireEvent.click(opener);
  return { opener, sheet: screen.getByRole('dialog', { name: 'Members' }) };
}

describe('BottomSheet', () => {
  it('takes the focus, and gives it back when Escape closes it', () => {
    const onClose = vi.fn();
    render(<ScreenWithSheet onClose={onClose} />);
    expect(screen.queryByText('Anna')).toBeNull();

    const { opener, sheet } = openSheet();
    expect(screen.getByText('Anna')).toBeTruthy();
    expect(document.activeElement).toBe(sheet);

    fireEvent.keyDown(sheet, { key: 'Escape' });
    expect(onClose).toHaveBeenCalledTimes(1);
    expect(screen.queryByRole('dialog')).toBeNull();
    expect(document.activeElement).toBe(opener);
  });

  it('gives the focus back also when a field in it had asked for it', () => {
    render(
      <ScreenWithSheet onClose={() => {}}>
        <TextInputField label="Name" autoFocus />
      </ScreenWithSheet>,
    );
    const { opener } = openSheet();
    expect(document.activeElement).toBe(screen.getByLabelText('Name'));
    fireEvent.click(screen.getByRole('button', { name: 'Close' }));
    expect(document.activeElement).toBe(opener);
  });

  it('keeps the second half of a double press from what lies beneath', () => {
    renderHook(useWatchedPresses);
    render(<ScreenWithSheet onClose={() => {}} />);
    const { opener } = openSheet();
    fireEvent.click(screen.getByRole('button', { name: 'Close' }), { detail: 1 });
    fireEvent.click(opener, { detail: 2 });
    expect(screen.queryByRole('dialog')).toBeNull();
    fireEvent.click(opener, { detail: 1, clientX: 100 });
    expect(screen.getByRole('dialog', { name: 'Members' })).toBeTruthy();
  });

  it.each(['Close', 'Close sheet'])('asks once to be closed by "%s", and closes nothing itself', (name) => {
    const onClose = vi.fn();
    render(
      <PhoneWindow>
        <BottomSheet visible title="Members" onClose={onClose} />
      </PhoneWindow>,
    );
    fireEvent.click(screen.getByRole('button', { name }));
    expect(onClose).toHaveBeenCalledTimes(1);
    expect(screen.getByRole('dialog', { name: 'Members' })).toBeTruthy();
  });
});

describe('ConfirmDialog', () => {
  it('answers by its buttons, takes Escape for a no and ignores presses beside it', () => {
    const answers: string[] = [];
    render(
      <ConfirmDialog
        visible
        danger
        title="Delete?"
        message="The history stays."
        confirmLabel="Delete"
        onConfirm={() => answers.push('yes')}
        onCancel={() => answers.push('no')}
      />,
    );
    const dialog = screen.getByRole('dialog', { name: 'Delete?' });
    expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(['Cancel', 'Delete']);

    fireEvent.click(dialog);
    expect(answers).toEqual([]);
    fireEvent.click(screen.getByRole('button', { name: 'Delete' }));
    fireEvent.click(screen.getByRole('button', { name: 'Cancel' }));
    fireEvent.keyDown(dialog, { key: 'Escape' });
    expect(answers).toEqual(['yes', 'no', 'no']);
  });
});
