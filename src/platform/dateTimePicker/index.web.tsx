import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { createSignButton, showPageDialog } from '../pageDialog';
import { fromInputValue, toInputValue } from './inputValue';
import type { DateTimePickerProps } from './types';

/** The years that the app knows. Without bounds a year that is half typed, such as 0202, would count. */
const ALL_DATES = { min: '1900-01-01', max: '2150-12-31' };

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
    // Firefox counts a digit that another may follow only once the field is left.
    input.blur();
    if (!input.reportValidity()) return;
    chosen = fromInputValue(mode, input.value, value);
    close();
  }

  const closed = showPageDialog((dialog, closeDialog) => {
    close = closeDialog;
    input.type = mode;
    if (label) input.setAttribute('aria-label', label);
    input.value = toInputValue(mode, value);
    if (mode === 'date') Object.assign(input, ALL_DATES);
    if (minimumDate) input.min = toInputValue(mode, minimumDate);
    if (maximumDate) input.max = toInputValue(mode, maximumDate);
    // The browser's own "Clear" would otherwise leave the old value in place without a word.
    input.required = true;
    input.style.cssText =
      'display: block; width: 100%; height: 48px; box-sizing: border-box; padding: 0 12px; margin-bottom: 12px; border: 1px solid rgb(128 148 148 / 0.5); border-radius: 12px; font: 20px sans-serif';

    // Only what is confirmed is a choice: the value changes with every digit, and in Firefox and on iPhones also when the
    // calendar is turned to another month or year.
    input.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter') return;
      // The key would go on to the field that opened the dialog, which has the focus again, and open it anew.
      event.preventDefault();
      choose();
    });
    dialog.append(input, createSignButton('confirm', choose), createSignButton('close', closeDialog));
  });
  return { chosen: closed.then(() => chosen), close };
}
