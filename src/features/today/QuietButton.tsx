import type { ReactNode } from 'react';
import { type Insets, Pressable, type StyleProp, type ViewStyle } from 'react-native';
import { TouchReach } from '@/components/layout/TouchReach';
import { useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';

interface QuietButtonProps {
  onPress: () => void;
  /** Where its content does not say what it does. */
  accessibilityLabel?: string;
  /** How far around it a touch still counts. */
  reach?: Insets;
  testID?: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Makes anything pressable that looks as it is: a link, a badge, a part of a card. */
export function QuietButton({
  onPress,
  accessibilityLabel,
  reach,
  testID,
  style,
  children,
}: QuietButtonProps) {
  const { colors, opacity, radius } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={accessibilityLabel}
      testID={testID}
      hitSlop={reach}
      onPress={() => onPress()}
      style={({ pressed }) => [
        { borderRadius: radius.sm },
        style,
        pressed && { opacity: opacity.pressed },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      {reach && <TouchReach {...reach} />}
      {children}
    </Pressable>
  );
}
