import type { View } from 'react-native';

export function focusView(view: View | null): void {
  view?.focus();
}
