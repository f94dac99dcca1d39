import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { PressArea } from '@/components/controls/PressArea';
import { useTheme } from '@/design';

const ICON_SIZE = 18;
const DISC_SIZE = 38;
const TRIANGLE = 'M7 4.5v15a1 1 0 0 0 1.5.86l12-7.5a1 1 0 0 0 0-1.72l-12-7.5A1 1 0 0 0 7 4.5z';
const SQUARE = 'M7 5h10a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2z';

interface PlayButtonProps {
  isPlaying: boolean;
  /** Says what it plays or stops. */
  label: string;
  onPress: () => void;
  /** The device lacks the sound. */
  isFaded?: boolean;
}

/** Plays a sound, and stops it while it plays. */
export function PlayButton({ isPlaying, label, onPress, isFaded = false }: PlayButtonProps) {
  const { colors, componentSizes, opacity, radius } = useTheme().theme;
  return (
    <PressArea
      aria-label={label}
      onPress={onPress}
      style={[
        styles.button,
        {
          width: componentSizes.touchMin,
          height: componentSizes.touchMin,
          borderRadius: radius.full,
        },
        isFaded && { opacity: opacity.disabled },
      ]}
    >
      <View
        style={[
          styles.button,
          styles.disc,
          { backgroundColor: isPlaying ? colors.primary : colors.primarySoft },
        ]}
      >
        <Svg width={ICON_SIZE} height={ICON_SIZE} viewBox="0 0 24 24" aria-hidden>
          <Path d={isPlaying ? SQUARE : TRIANGLE} fill={isPlaying ? colors.onPrimary : colors.primary} />
        </Svg>
      </View>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  // Smaller than what can be touched, so that the buttons of a list stay apart.
  disc: { width: DISC_SIZE, height: DISC_SIZE, borderRadius: DISC_SIZE / 2 },
});
