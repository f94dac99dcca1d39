interface Window {
  width: number;
  height: number;
  insets: { top: number; bottom: number };
}

export interface InboxPlacement {
  /** A panel at the top right; otherwise a sheet along the lower edge. */
  isPanel: boolean;
  width: number;
  maxHeight: number;
  /** Above the panel. */
  top: number;
  /** Inside, below the list. */
  innerSpaceBelow: number;
}

/** The inbox has a threshold of its own: beside a panel the screen stays readable only from this width on. */
const PANEL_FROM_WIDTH = 820;
const LEAST_HEIGHT = 360;

export function placeInbox({ width, height, insets }: Window): InboxPlacement {
  const isPanel = width >= PANEL_FROM_WIDTH;
  const room = height - insets.top - (isPanel ? 96 : 24);
  return {
    isPanel,
    width: isPanel ? Math.min(430, width - 40) : width,
    maxHeight: Math.min(height * (isPanel ? 0.78 : 0.84), Math.max(LEAST_HEIGHT, room)),
    top: Math.max(68, insets.top + 66),
    innerSpaceBelow: isPanel ? 12 : Math.max(20, insets.bottom + 12),
  };
}
