// How a button looks, as plain rules: its colours by variant, then edges and shadow by state.
import type { ViewStyle } from 'react-native';
import type { Palette } from '@/design/palettes';
import type { ElevationStep } from '@/design/tokens';
import { FOCUS_RING_WIDTH, ringBorder } from '@/design/useFocusRing';

export type ButtonVariant = 'primary' | 'secondary' | 'tonal' | 'outline' | 'ghost' | 'danger';

/**
 * What a variant brings along before its state is known. The optional colours decide which edges
 * `buttonEdges` can draw.
 */
interface VariantColors {
  fill: string;
  content: string;
  /**
   * Edge all round, kept even when the button is not raised. Without it a raised button has an
   * edge in its fill colour, and a flat one has none.
   */
  side?: string;
  /** Light edge on top, while the button is raised. */
  top?: string;
  /** Dark edge below, while the button is raised. */
  bevel?: string;
}

const BEVEL_WIDTH = 2;

export function buttonColors(variant: ButtonVariant, colors: Palette): VariantColors {
  const { glass } = colors;
  // Only the danger variant asks for the mode; the others differ between themes through the
  // palette alone.
  const isDark = colors.mode === 'dark';
  switch (variant) {
    case 'primary':
      return {
        fill: colors.primary,
        content: colors.onPrimary,
        top: glass.bevelHighlight,
        bevel: glass.bevelShadow,
      };
    case 'secondary':
      return {
        fill: colors.secondaryContainer,
        content: colors.onSecondaryContainer,
        side: glass.rimBorder,
        top: glass.rimLight,
        bevel: glass.rimBorder,
      };
    case 'tonal':
      return {
        fill: glass.cardFill,
        content: colors.onSurface,
        side: glass.rimBorder,
        top: glass.rimLight,
        bevel: glass.rimBorder,
      };
    case 'outline':
      return {
        fill: glass.cardSubtleFill,
        content: colors.primary,
        side: colors.outlineVariant,
        top: glass.rimLight,
      };
    case 'ghost':
      return { fill: 'transparent', content: colors.primary };
    case 'danger':
      return {
        fill: colors.errorContainer,
        content: colors.onErrorContainer,
        side: isDark ? 'rgba(255, 180, 171, 0.28)' : 'rgba(186, 26, 26, 0.22)',
        top: isDark ? 'rgba(255, 255, 255, 0.14)' : 'rgba(255, 255, 255, 0.6)',
      };
  }
}

interface ButtonState {
  /**
   * Decided by the caller. It switches the light top and the bevel on, and gives a button without
   * a side colour its edge.
   */
  raised: boolean;
  focused: boolean;
}

/** The horizontal inner space gives way to the focus ring, so that focus moves nothing. */
export function buttonEdges(
  look: VariantColors,
  { raised, focused }: ButtonState,
  colors: Palette,
  innerSpace: number,
): ViewStyle {
  // A raised primary button has no side colour but still needs 1 px to carry its light top; a
  // disabled one gets 0.
  const restingWidth = look.side || raised ? 1 : 0;
  if (focused) {
    // With an inner space of 16, a resting width of 1 and a ring of 2, the padding becomes 15: 17
    // on each side, as before.
    return { ...ringBorder(colors), paddingHorizontal: innerSpace + restingWidth - FOCUS_RING_WIDTH };
  }
  const side = look.side ?? look.fill;
  // The bottom edge is 2 wide with a bevel, 1 with only a side colour, and 0 with neither. A
  // secondary button thus goes from 2 to 1 when it is no longer raised, a primary one from 2 to 0.
  const bevel = raised ? look.bevel : undefined;
  return {
    paddingHorizontal: innerSpace,
    borderWidth: restingWidth,
    borderColor: side,
    borderTopColor: (raised && look.top) || side,
    borderBottomColor: bevel ?? side,
    borderBottomWidth: bevel ? BEVEL_WIDTH : look.side ? 1 : 0,
  };
}

/**
 * A disabled primary button drops to the step that the other variants have in either state; a
 * ghost stays without a shadow throughout.
 */
export function buttonShadow(variant: ButtonVariant, disabled: boolean): ElevationStep {
  if (variant === 'ghost') return 'none';
  return variant === 'primary' && !disabled ? 'md' : 'sm';
}
