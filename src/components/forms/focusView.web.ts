import type { View } from 'react-native';

export function focusView(view: View | null): void {
  view?.focus();
}

/** Without scrolling to it: a warning above the view must stay in sight. */
export function focusInPlace(view: View | null): void {
  if (view instanceof HTMLElement) view.focus({ preventScroll: true });
}
