/** Between a field and the keyboard. */
const MARGIN = 36;
/** Scrolled further than needed, so that what follows the field shows as well. */
const SPACE_BELOW_FIELD = 48;

interface FieldPlace {
  /** The field's frame in the window. */
  y: number;
  height: number;
  windowHeight: number;
  keyboardHeight: number;
  scrollOffset: number;
}

/** How far a form has to be scrolled for the field to stand above the keyboard; null when it does already. */
export function offsetThatShowsField(place: FieldPlace): number | null {
  const { y, height, windowHeight, keyboardHeight, scrollOffset } = place;
  if (!Number.isFinite(y) || !Number.isFinite(height)) return null;
  const overflow = y + height - (windowHeight - keyboardHeight - MARGIN);
  return overflow > 0 ? Math.max(0, scrollOffset + overflow + SPACE_BELOW_FIELD) : null;
}
