// The colours of the buttons that act on an intake. Those of the main actions are the same in every palette.
import type { Palette } from '@/design/palettes';

export type IntakeActionKind = 'take' | 'snooze' | 'skip' | 'remind' | 'undo' | 'details';
/** "hero" is a saturated panel with white texts. */
export type IntakeActionSurface = 'card' | 'hero';

export interface IntakeActionColors {
  fill: string;
  side: string;
  top: string;
  bottom: string;
  text: string;
}

type MainKind = 'take' | 'snooze' | 'remind';

const darkColors: Record<MainKind, IntakeActionColors> = {
  take: { fill: '#BDECD9', side: '#8ED3BA', top: '#D8F7EA', bottom: '#5FA98E', text: '#043832' },
  snooze: { fill: '#F2DDA8', side: '#DCBC71', top: '#FAF0D2', bottom: '#B48D3C', text: '#4A2B00' },
  remind: { fill: '#C5E2FA', side: '#8EC2ED', top: '#E1F1FD', bottom: '#5B97C7', text: '#08324D' },
};

const lightCardColors: Record<MainKind, IntakeActionColors> = {
  take: { fill: '#E9F9F2', side: '#A4DBC4', top: '#D4F3E5', bottom: '#74BEA2', text: '#004F4F' },
  snooze: { fill: '#FFF3D6', side: '#E8C684', top: '#FFFBF0', bottom: '#D49E48', text: '#6E4000' },
  remind: { fill: '#E9F4FF', side: '#B2D4F4', top: '#DDEEFF', bottom: '#7CAEDB', text: '#0C4A6E' },
};

const lightHeroColors: Record<MainKind, IntakeActionColors> = {
  take: { ...lightCardColors.take, side: 'rgba(255,255,255,0.88)', top: '#FFFFFF', bottom: '#7EC2B1' },
  snooze: { ...lightCardColors.snooze, side: 'rgba(255,244,218,0.95)' },
  remind: { ...lightCardColors.remind, side: 'rgba(255,255,255,0.86)', top: '#FFFFFF' },
};

function evenEdges(fill: string, edge: string, text: string): IntakeActionColors {
  return { fill, side: edge, top: edge, bottom: edge, text };
}

export function intakeActionColors(
  kind: IntakeActionKind,
  surface: IntakeActionSurface,
  colors: Palette,
): IntakeActionColors {
  const isDark = colors.mode === 'dark';
  const onHero = surface === 'hero';
  switch (kind) {
    case 'take':
    case 'snooze':
    case 'remind':
      if (isDark) return darkColors[kind];
      return onHero ? lightHeroColors[kind] : lightCardColors[kind];
    case 'details':
      if (onHero) {
        return {
          fill: 'rgba(255,255,255,0.18)',
          side: 'rgba(255,255,255,0.34)',
          top: 'rgba(255,255,255,0.54)',
          bottom: 'rgba(0,32,32,0.32)',
          text: '#FFFFFF',
        };
      }
      return evenEdges(
        isDark ? 'rgba(255,255,255,0.08)' : 'rgba(0,80,80,0.06)',
        colors.outlineVariant,
        colors.onSurface,
      );
    case 'skip':
      if (onHero) return evenEdges('rgba(255,255,255,0.12)', 'rgba(255,255,255,0.30)', '#FFFFFF');
      return evenEdges(
        isDark ? 'rgba(255,255,255,0.05)' : 'rgba(0,80,80,0.04)',
        colors.outlineVariant,
        colors.onSurfaceVariant,
      );
    case 'undo':
      return evenEdges(colors.surfaceLowest, colors.outlineVariant, colors.primary);
  }
}
