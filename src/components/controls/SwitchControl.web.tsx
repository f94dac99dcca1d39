/*
 * Builds a switch from a track and a thumb inside one pressable, which answers to press and space
 * bar alike. It holds no value: a press reports the opposite of `value`, and the thumb moves once
 * the caller passes the new value back. Focus shows as an outline around the track, in place of
 * the browser's own ring on the pressable.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { SwitchControlProps } from './SwitchControl';
import { pressOnSpace } from './spaceKey';

/**
 * The thumb travels WIDTH - THUMB, 52 - 26 = 26 px, and so ends flush with the right edge.
 */
const WIDTH = 52;
const TRACK_HEIGHT = 20;
const THUMB = 26;

/** Drawn like the phone's. The switch that the browser build brings along is only 20 px high, too low for a finger. */
export function SwitchControl({
  value,
  onValueChange,
  accessibilityLabel,
  disabled = false,
  testID,
}: SwitchControlProps) {
  const { theme } = useTheme();
  const { colors } = theme;
  const { focused, focusHandlers } = useFocusRing();
  // Press and space bar share this. The key handler calls it without asking for `disabled`, so it
  // must be left out while the switch is disabled.
  const toggle = () => onValueChange(!value);

  return (
    <Pressable
      {...focusHandlers}
      {...(disabled ? undefined : pressOnSpace(toggle))}
      role="switch"
      aria-label={accessibilityLabel}
      aria-checked={value}
      disabled={disabled}
      onPress={toggle}
      testID={testID}
      style={[styles.touchArea, { height: theme.componentSizes.touchMin }, noBrowserRing]}
    >
      <View
        style={[
          styles.track,
          { backgroundColor: value ? colors.primaryContainer : colors.outlineVariant },
          focused && ringOutline(colors),
        ]}
      />
      <Animated.View
        style={[
          styles.thumb,
          theme.elevation.md,
          {
            backgroundColor: value ? colors.primary : colors.surfaceLowest,
            borderColor: colors.glass.rimBorder,
            transform: [{ translateX: value ? WIDTH - THUMB : 0 }],
            transitionProperty: 'transform',
            transitionDuration: theme.reduceMotion ? 0 : theme.motion.duration.fast,
          },
        ]}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // It reaches into the space that a row keeps free, and makes no row higher than the phone's switch does.
  touchArea: { width: WIDTH, marginVertical: -4, justifyContent: 'center', flexShrink: 0 },
  track: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, marginHorizontal: 3 },
  thumb: { position: 'absolute', width: THUMB, height: THUMB, borderRadius: THUMB / 2, borderWidth: 1 },
});
