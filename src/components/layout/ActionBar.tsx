import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBreakpoint, useTheme } from '@/design/theme';
import { GlassBar } from './GlassBar';
import { useRoomBetweenBars } from './useRoomBetweenBars';

/** On windows wider than a phone's, the feedback button floats in the lower left corner. */
const FEEDBACK_SPACE = 80;

interface ActionBarProps {
  /** Where the system keeps nothing free itself. */
  leastSpaceBelow?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The buttons at a screen's foot, clear of what the system and the app show there. */
export function ActionBar({ leastSpaceBelow = 14, style, children }: ActionBarProps) {
  const { spacing } = useTheme().theme;
  const { isCompact } = useBreakpoint();
  const { bottom } = useSafeAreaInsets();
  const hasRoom = useRoomBetweenBars();
  return (
    <GlassBar
      edge="bottom"
      style={[
        {
          // Within what scrolls, it reaches over the padding.
          marginHorizontal: hasRoom ? 0 : -spacing.lg,
          paddingTop: spacing.md,
          paddingHorizontal: isCompact ? spacing.lg : FEEDBACK_SPACE,
          paddingBottom: Math.max(bottom, leastSpaceBelow),
        },
        style,
      ]}
    >
      {children}
    </GlassBar>
  );
}
