import type { ReactNode } from 'react';
import { type Insets, Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { TouchReach } from '../layout/TouchReach';
import { once } from '../presses/pressOnce';
import { pressOnSpace } from './spaceKey';

type OtherProps = Omit<PressableProps, 'onPress' | 'onFocus' | 'onBlur' | 'hitSlop' | 'style' | 'children'>;

interface PressAreaProps extends OtherProps {
  role?: 'button' | 'link' | 'radio' | 'checkbox' | 'tab';
  /** A button's or a link's is called once by a double press. */
  onPress: () => void;
  /** For a stepper: each press counts, however fast. */
  repeatable?: boolean;
  /** How far around it a touch still counts, where it is smaller than a finger. */
  reach?: Insets;
  /** For a place that cuts off what lies outside it, as the focus ring does. */
  ringInside?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Makes anything pressable and leaves its look as it is, but for dimming it while pressed and ringing it when focused. */
export function PressArea({
  role = 'button',
  onPress,
  repeatable = false,
  reach,
  ringInside,
  style,
  children,
  ...others
}: PressAreaProps) {
  const { colors, opacity } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const isChoice = role !== 'button' && role !== 'link';
  return (
    <Pressable
      {...others}
      {...focusHandlers}
      {...(isChoice && pressOnSpace(onPress))}
      role={role}
      hitSlop={reach}
      onPress={isChoice || repeatable ? () => onPress() : once(() => onPress())}
      style={({ pressed }) => [
        style,
        pressed && { opacity: opacity.pressed },
        focused ? [ringOutline(colors), ringInside && { outlineOffset: -2 }] : noBrowserRing,
      ]}
    >
      {reach && <TouchReach {...reach} />}
      {children}
    </Pressable>
  );
}
