import type { ReactNode } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { FOCUS_RING_WIDTH, noBrowserRing, useFocusRing } from '@/design/useFocusRing';
import { once } from '../presses/pressOnce';

/** The palette's ring would not stand out on the saturated card. */
export const bannerFocusRing: ViewStyle = {
  outlineStyle: 'solid',
  outlineWidth: FOCUS_RING_WIDTH,
  outlineColor: '#FFFFFF',
  outlineOffset: 2,
};

const PRESSED_EDGE = 1.5;

interface RaisedButtonProps {
  /** The lower edge at rest. Pressing the button presses it in. */
  edge: number;
  /** How far the button moves down, and how small it becomes, while pressed. */
  pressedBy: { down: number; scale?: number };
  expanded?: boolean;
  accessibilityLabel?: string;
  testID: string;
  onPress: () => void;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A button of the live banner, which stands out from its card. */
export function RaisedButton({
  edge,
  pressedBy: { down, scale = 1 },
  expanded,
  accessibilityLabel,
  testID,
  onPress,
  style,
  children,
}: RaisedButtonProps) {
  const { reduceMotion } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const pressedIn: ViewStyle = {
    borderBottomWidth: PRESSED_EDGE,
    transform: reduceMotion ? undefined : [{ translateY: down }, { scale }],
  };
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={accessibilityLabel}
      aria-expanded={expanded}
      testID={testID}
      onPress={once(onPress)}
      style={({ pressed }) => [
        style,
        { borderBottomWidth: edge },
        pressed && pressedIn,
        focused ? bannerFocusRing : noBrowserRing,
      ]}
    >
      {children}
    </Pressable>
  );
}
