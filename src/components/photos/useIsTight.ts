import { useWindowDimensions } from 'react-native';

/** In units of the user's letter size: a phone counts as half as wide when its letters are twice as large. */
const LEAST_WIDTH = 300;

/** Whether so little fits into a line that what usually stands side by side has to stand one under the other. */
export function useIsTight(): boolean {
  const { width, fontScale } = useWindowDimensions();
  return width / fontScale < LEAST_WIDTH;
}
