import { useWindowDimensions } from 'react-native';
import { useKeyboardHeight } from '../forms/useKeyboardHeight';
import { useWindowHeight } from '../forms/useWindowHeight';

/** Smaller is a phone's page that is zoomed to 200 %, held upright or turned. */
const LEAST_WINDOW = { width: 240, height: 300 };

/** Whether a screen can be read between two bars. Where it can't, its `ActionBar` scrolls with the rest. */
export function useRoomBetweenBars(): boolean {
  const { width } = useWindowDimensions();
  // A keyboard that comes or goes must not move the button that is being pressed.
  const height = useWindowHeight(useKeyboardHeight());
  return width >= LEAST_WINDOW.width && height >= LEAST_WINDOW.height;
}
