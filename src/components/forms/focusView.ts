import { AccessibilityInfo, type View } from 'react-native';

/** The phone gives the focus back by itself when a system dialog closes. */
export function focusView(_view: View | null): void {}

/** Lets a screen reader go on from the view. */
export function focusInPlace(view: View | null): void {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus');
}
