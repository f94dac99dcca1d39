import { createContext, use } from 'react';
import type { View } from 'react-native';

/** What a form that scrolls above the soft keyboard offers to the fields inside it. */
export interface KeyboardFormContextValue {
  /** Asks the form to keep this view above the keyboard; returns at once. */
  ensureVisible: (node: View | null) => void;
}

export const KeyboardFormContext = createContext<KeyboardFormContextValue | null>(null);

/** The enclosing form, or null outside any. */
export function useKeyboardFormContext(): KeyboardFormContextValue | null {
  return use(KeyboardFormContext);
}
