import { useContext, useEffect, useState } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { softKeyboard } from '@/platform/keyboard';

/** How much of the window the soft keyboard covers; 0 while it is hidden. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  const insets = useContext(SafeAreaInsetsContext);
  useEffect(() => softKeyboard.onHeightChange((reported) => setHeight(Math.max(0, reported))), []);
  // The app is drawn beneath the bar as well.
  return height > 0 && softKeyboard.isCountedAboveBar ? height + (insets?.bottom ?? 0) : height;
}
