import { useWindowDimensions } from 'react-native';
import { useKeyboardHeight } from '../forms/useKeyboardHeight';
import { useWindowHeight } from '../forms/useWindowHeight';

/** Narrower or lower is only a phone's page that is zoomed to 200 %. */
const LEAST_SIDE = 240;

/** Whether a screen can be read between two bars. Where it can't, its `ActionBar` scrolls with the rest. */
export function useRoomBetweenBars(): boolean {
  const { width } = useWindowDimensions();
  // A keyboard that comes or goes must not move the button that is being pressed.
  const height = useWindowHeight(useKeyboardHeight());
  return Math.min(width, height) >= LEAST_SIDE;
}
