import type { ReactNode } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import { useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';

interface PressableAreaProps {
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children: ReactNode;
}

/** Makes a card, or a part of one, lead somewhere. */
export function PressableArea({ onPress, style, testID, children }: PressableAreaProps) {
  const { colors, opacity, radius } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      onPress={() => onPress()}
      testID={testID}
      style={({ pressed }) => [
        { borderRadius: radius.lg },
        style,
        pressed && { opacity: opacity.pressed },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      {children}
    </Pressable>
  );
}
