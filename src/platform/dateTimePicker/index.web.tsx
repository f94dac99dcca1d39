import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { createSignButton, showPageDialog } from '../pageDialog';
import { fromInputValue, toInputValue } from './inputValue';
import type { DateTimePickerProps } from './types';

export function DateTimePicker(props: DateTimePickerProps): ReactNode {
  const open = useEffectEvent(() => openPicker(props));
  const report = useEffectEvent(props.onEvent);

  useEffect(() => {
    const picker = open();
    let mounted = true;
    picker.chosen.then((date) => {
      if (mounted) report(date ? { type: 'set', date } : { type: 'dismissed' });
    });
    return () => {
      mounted = false;
      picker.close();
    };
  }, []);

  return null;
}

function openPicker({ label, mode, value, minimumDate, maximumDate }: DateTimePickerProps) {
  const input = document.createElement('input');
  let chosen: Date | null = null;
  let close = () => {};

  function choose() {
    if (!input.reportValidity()) return;
    chosen = fromInputValue(mode, input.value, value);
    close();
  }

  const closed = showPageDialog((dialog, closeDialog) => {
    close = closeDialog;
    input.type = mode;
    if (label) input.setAttribute('aria-label', label);
    input.value = toInputValue(mode, value);
    input.min = minimumDate ? toInputValue(mode, minimumDate) : '';
    input.max = maximumDate ? toInputValue(mode, maximumDate) : '';
    input.style.cssText =
      'display: block; width: 100%; height: 48px; box-sizing: border-box; padding: 0 12px; margin-bottom: 12px; border: 1px solid rgb(128 148 148 / 0.5); border-radius: 12px; font: 20px sans-serif';

    // A day pressed in the browser's calendar is a choice; one that is being typed changes with every digit.
    let typed = false;
    input.addEventListener('keydown', (event) => {
      typed = true;
      if (event.key !== 'Enter') return;
      // The key would go on to the field that opened the dialog, which has the focus again, and open it anew.
      event.preventDefault();
      choose();
    });
    input.addEventListener('change', () => {
      if (mode === 'date' && !typed) choose();
    });
    dialog.append(input, createSignButton('confirm', choose), createSignButton('close', closeDialog));
  });
  return { chosen: closed.then(() => chosen), close };
}
