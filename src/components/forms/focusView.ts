import type { View } from 'react-native';

/** The phone gives the focus back by itself when a system dialog closes. */
export function focusView(_view: View | null): void {}
