import type { SoftKeyboard } from './types';

export const softKeyboard: SoftKeyboard = {
  onHeightChange: () => () => {},
  dismiss() {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
};
