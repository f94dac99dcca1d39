import { useEffect, useState } from 'react';
import { softKeyboard } from '@/platform/keyboard';

/** The height of the soft keyboard; 0 while it is hidden. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => softKeyboard.onHeightChange((reported) => setHeight(Math.max(0, reported))), []);
  return height;
}
