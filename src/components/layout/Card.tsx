import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { type GlassDepth, GlassSurface } from '@/design/GlassSurface';
import { type Theme, useTheme } from '@/design/theme';

type GlassTone = 'lowest' | 'low' | 'glass' | 'hero3d';
type PlainTone = 'container' | 'primarySoft' | 'primaryContainer';
export type CardTone = GlassTone | PlainTone;

export interface CardProps {
  children?: ReactNode;
  tone?: CardTone;
  padded?: boolean;
  bordered?: boolean;
  /** Applied last: it overrides the card's spacing, layout and size. */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

const glassLooks: Record<GlassTone, { depth: GlassDepth; radius: 'lg' | 'xl' }> = {
  lowest: { depth: 'list', radius: 'lg' },
  low: { depth: 'subtle', radius: 'lg' },
  glass: { depth: 'panel', radius: 'xl' },
  hero3d: { depth: 'hero3d', radius: 'xl' },
};

function isGlass(tone: CardTone): tone is GlassTone {
  return tone in glassLooks;
}

function plainLook(tone: PlainTone, bordered: boolean, { colors, elevation }: Theme): ViewStyle {
  if (tone === 'primaryContainer') return { backgroundColor: colors.primaryContainer, ...elevation.md };
  const soft = tone === 'primarySoft';
  return {
    backgroundColor: soft ? colors.primarySoft : colors.glass.cardSubtleFill,
    ...elevation.sm,
    ...(bordered && {
      borderWidth: 1,
      borderColor: soft ? colors.primary : colors.glass.rimBorder,
      borderTopColor: colors.glass.rimLight,
    }),
  };
}

/** The block in which screens draw their content. To make it pressable, put it into a pressable. */
export function Card({
  children,
  tone = 'lowest',
  padded = true,
  bordered = true,
  style,
  testID,
}: CardProps) {
  const { theme } = useTheme();
  const padding = padded ? theme.spacing.lg : 0;
  if (isGlass(tone)) {
    const { depth, radius } = glassLooks[tone];
    return (
      <GlassSurface
        testID={testID}
        depth={depth}
        bordered={bordered}
        borderRadius={theme.radius[radius]}
        padding={padding}
        style={style}
      >
        {children}
      </GlassSurface>
    );
  }
  return (
    <View
      testID={testID}
      style={[{ borderRadius: theme.radius.lg, padding }, plainLook(tone, bordered, theme), style]}
    >
      {children}
    </View>
  );
}
