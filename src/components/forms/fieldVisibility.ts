/** Between a field and the keyboard. */
const MARGIN = 36;
/** Scrolled further than needed, so that what follows the field shows as well. */
const SPACE_BELOW_FIELD = 48;

interface FieldPlace {
  /** The field's frame in the window. */
  y: number;
  height: number;
  /** Where the form begins, below the window's upper edge. */
  formTop?: number;
  windowHeight: number;
  keyboardHeight: number;
  scrollOffset: number;
}

/**
 * How far a form has to be scrolled for the field to stand above the keyboard; null when it does already. Where there is
 * no room for the space around it, that goes first, and then the beginning of the field: it is typed in at its end.
 */
export function offsetThatShowsField(place: FieldPlace): number | null {
  const { y, height, formTop = 0, windowHeight, keyboardHeight, scrollOffset } = place;
  if (!Number.isFinite(y) || !Number.isFinite(height)) return null;
  const covered = y + height - (windowHeight - keyboardHeight);
  if (covered + MARGIN <= 0) return null;
  const wanted = covered + MARGIN + SPACE_BELOW_FIELD;
  return scrollOffset + Math.max(0, covered, Math.min(wanted, y - formTop));
}
