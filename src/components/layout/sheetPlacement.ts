interface Room {
  windowHeight: number;
  /** 0 while the keyboard is hidden. */
  keyboardHeight: number;
  insets: { top: number; bottom: number };
}

const LARGEST_SHARE = 0.88;
/** Kept even where less room is left above the keyboard. */
const LEAST_HEIGHT = 240;
const SPACE_ABOVE = 24;
const LEAST_SPACE_BELOW = 24;

/** Where a sheet rests: on the keyboard while there is one, else on the lower edge of the window. */
export function placeSheet({ windowHeight, keyboardHeight, insets }: Room) {
  const roomAbove = windowHeight - keyboardHeight - insets.top - SPACE_ABOVE;
  return {
    innerSpaceBelow: keyboardHeight > 0 ? 16 : Math.max(insets.bottom + 12, LEAST_SPACE_BELOW),
    maxHeight: Math.min(Math.round(LARGEST_SHARE * windowHeight), Math.max(LEAST_HEIGHT, roomAbove)),
  };
}
