import { type ReactNode, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Defs, Ellipse, LinearGradient, RadialGradient, Rect, Stop } from 'react-native-svg';
import type { Palette } from './palettes';
import { useTheme } from './theme';

interface Glow {
  color: string;
  opacity: number;
}

const coolGlow: Record<Palette['mode'], Glow> = {
  light: { color: '#84D4D3', opacity: 0.32 },
  dark: { color: '#84D4D3', opacity: 0.16 },
};
const warmGlow: Record<Palette['mode'], Glow> = {
  light: { color: '#F5F2EA', opacity: 0.58 },
  dark: { color: '#7466BA', opacity: 0.12 },
};

interface AmbientCanvasProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The softly lit backdrop of the app; its children lie above it. */
export function AmbientCanvas({ children, style }: AmbientCanvasProps) {
  const { glass } = useTheme().theme.colors;
  return (
    <View style={[styles.canvas, { backgroundColor: glass.canvasMid }, style]}>
      <Backdrop />
      {children}
    </View>
  );
}

/**
 * One unit is one hundredth of the canvas in either direction. Each glow is an ellipse filled from its centre to its
 * rim: browsers know elliptical gradients only as circles stretched with the shape they fill.
 */
function Backdrop() {
  const { colors } = useTheme().theme;
  const { canvasStart, canvasMid, canvasEnd } = colors.glass;
  // Browsers look gradients up by id in the whole page, where several canvases may lie.
  const id = useId();

  const glow = (name: string, { color, opacity }: Glow) => (
    <RadialGradient id={`${id}${name}`} cx="50%" cy="50%" r="50%">
      <Stop offset="0" stopColor={color} stopOpacity={opacity} />
      <Stop offset="1" stopColor={canvasMid} stopOpacity={0} />
    </RadialGradient>
  );

  return (
    <View aria-hidden style={[StyleSheet.absoluteFill, styles.untouchable]}>
      <Svg width="100%" height="100%" viewBox="0 0 100 100" preserveAspectRatio="none">
        <Defs>
          <LinearGradient id={`${id}base`} x1="0%" y1="0%" x2="85%" y2="100%">
            <Stop offset="0" stopColor={canvasStart} />
            <Stop offset="0.55" stopColor={canvasMid} />
            <Stop offset="1" stopColor={canvasEnd} />
          </LinearGradient>
          {glow('cool', coolGlow[colors.mode])}
          {glow('warm', warmGlow[colors.mode])}
        </Defs>
        <Rect width="100" height="100" fill={`url(#${id}base)`} />
        <Ellipse cx="12" cy="6" rx="65" ry="45" fill={`url(#${id}cool)`} />
        <Ellipse cx="92" cy="22" rx="52" ry="42" fill={`url(#${id}warm)`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  canvas: { flex: 1 },
  untouchable: { pointerEvents: 'none', overflow: 'hidden' },
});
