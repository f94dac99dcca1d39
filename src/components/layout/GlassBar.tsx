import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';

interface GlassBarProps {
  /** The edge of the screen along which it lies; a fine line parts it from what scrolls beside it. */
  edge: 'top' | 'bottom';
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The strip of glass that stays at the head or the foot of a screen while its content scrolls. */
export function GlassBar({ edge, style, children }: GlassBarProps) {
  const { rimBorder } = useTheme().theme.colors.glass;
  const line: ViewStyle =
    edge === 'top'
      ? { borderBottomWidth: 1, borderBottomColor: rimBorder }
      : { borderTopWidth: 1, borderTopColor: rimBorder };
  return (
    <GlassSurface depth="panel" bordered={false} highlightTop={false} borderRadius={0} style={[line, style]}>
      {children}
    </GlassSurface>
  );
}
