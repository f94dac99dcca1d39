import { useWindowDimensions } from 'react-native';

/** The height of the window, including what the soft keyboard covers. */
export function useWindowHeight(_keyboardHeight: number): number {
  return useWindowDimensions().height;
}
