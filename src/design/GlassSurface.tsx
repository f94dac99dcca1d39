import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Palette } from './palettes';
import { useTheme } from './theme';
import type { ElevationStep } from './tokens';

export type GlassDepth = 'list' | 'subtle' | 'panel' | 'hero3d';

interface DepthLook {
  fill: 'cardFill' | 'cardSubtleFill' | 'panelFallbackFill' | 'hero3dFill';
  shadow: ElevationStep;
  topBorder: number;
  /** The lit line along the top; absent where the depth never has one. */
  highlight?: { height: number; opacity: number };
}

const fineHighlight = { height: 1, opacity: 0.72 };

const depthLooks: Record<GlassDepth, DepthLook> = {
  list: { fill: 'cardFill', shadow: 'sm', topBorder: 1, highlight: fineHighlight },
  subtle: { fill: 'cardSubtleFill', shadow: 'none', topBorder: 1 },
  panel: { fill: 'panelFallbackFill', shadow: 'lg', topBorder: 1, highlight: fineHighlight },
  hero3d: { fill: 'hero3dFill', shadow: 'hero3d', topBorder: 1.5, highlight: { height: 2, opacity: 0.95 } },
};

/** One side's own value beats a general one that is given later, so the caller's general values go in here. */
function rim({ glass }: Palette, topBorder: number, caller: ViewStyle): ViewStyle {
  return {
    borderWidth: 1,
    borderTopWidth: caller.borderWidth ?? topBorder,
    borderColor: glass.rimBorder,
    borderTopColor: caller.borderColor ?? glass.rimLight,
    borderLeftColor: caller.borderColor ?? glass.rimLight,
  };
}

export interface GlassSurfaceProps {
  children?: ReactNode;
  depth?: GlassDepth;
  bordered?: boolean;
  borderRadius?: number;
  padding?: number;
  highlightTop?: boolean;
  /** Applied last: it overrides every value of the surface. */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A translucent, rounded panel, lit from the top left. Nothing behind it is blurred. */
export function GlassSurface({
  children,
  depth = 'list',
  bordered = true,
  borderRadius,
  padding,
  highlightTop = true,
  style,
  testID,
}: GlassSurfaceProps) {
  const { colors, elevation, radius } = useTheme().theme;
  const look = depthLooks[depth];
  return (
    <View
      testID={testID}
      style={[
        styles.surface,
        { borderRadius: borderRadius ?? radius.lg, backgroundColor: colors.glass[look.fill] },
        bordered && rim(colors, look.topBorder, StyleSheet.flatten(style) ?? {}),
        elevation[look.shadow],
        padding !== undefined && { padding },
        style,
      ]}
    >
      {highlightTop && look.highlight && (
        <View style={[styles.highlight, look.highlight, { backgroundColor: colors.glass.topHighlight }]} />
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  surface: { overflow: 'hidden', position: 'relative' },
  highlight: { position: 'absolute', top: 0, left: 12, right: 12, pointerEvents: 'none' },
});
