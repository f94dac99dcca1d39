import { useWindowDimensions } from 'react-native';

/** The narrowest window, in units of letters at their normal size, in which lines hold what is meant for them. */
const ROOM_OF_A_PHONE = 330;

/** Whether the letters are so large for the window that what stands beside each other must stand one below the other. */
export function useLargeText(): boolean {
  const { width, fontScale } = useWindowDimensions();
  // Nothing is known of a window without width.
  return width > 0 && width / fontScale < ROOM_OF_A_PHONE;
}
