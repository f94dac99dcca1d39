import { useState } from 'react';
import type { ViewStyle } from 'react-native';
import { isKeyboardFocus } from './keyboardFocus';
import type { Palette } from './palettes';

export const FOCUS_RING_WIDTH = 2;

/** Switches off the ring that browsers draw, where the control's own border is the ring. */
export const noBrowserRing: ViewStyle = { outlineStyle: 'solid', outlineWidth: 0 };

/** The ring as a border, for controls that have a box of their own. */
export function ringBorder(colors: Palette): ViewStyle {
  return { borderWidth: FOCUS_RING_WIDTH, borderColor: colors.glass.focusRing };
}

/** The ring around a control without a box, such as a row. It takes no room. */
export function ringOutline(colors: Palette): ViewStyle {
  return {
    outlineStyle: 'solid',
    outlineWidth: FOCUS_RING_WIDTH,
    outlineColor: colors.glass.focusRing,
    outlineOffset: 2,
  };
}

/** Whether the control was reached by keyboard or directional pad; spread `focusHandlers` on its pressable. */
export function useFocusRing() {
  const [focused, setFocused] = useState(false);
  const focusHandlers = {
    onFocus: (event: { target: unknown }) => setFocused(isKeyboardFocus(event)),
    onBlur: () => setFocused(false),
  };
  return { focused, focusHandlers };
}
