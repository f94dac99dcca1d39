import { useWindowDimensions } from 'react-native';

/** The browser build takes the part above the keyboard for the whole window. */
export function useWindowHeight(keyboardHeight: number): number {
  return useWindowDimensions().height + keyboardHeight;
}
