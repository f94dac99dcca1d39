import { useState } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '../theme';
import { IconPicture } from './IconPicture';
import type { IconDefinition } from './iconDefinition';
import { getKalvioPngAsset } from './iconPictures';
import { KALVIO_ICON_REGISTRY } from './registry';

// With the icon come its pictures and its registry: one import serves a screen.
export { getKalvioPngAsset, KALVIO_PNG_ASSETS } from './iconPictures';
export { ALL_KALVIO_ICONS, KALVIO_ICON_REGISTRY } from './registry';

export interface KalvioIconProps {
  name: string;
  size?: number;
  color?: string;
  /** The fill beneath an active glyph. */
  duotoneColor?: string;
  active?: boolean;
  /** In units of the glyph's grid of 24. */
  strokeWidth?: number;
  /** "3d" shows the picture wherever there is one; "auto" prefers the glyph where a picture reads badly. */
  appearance?: 'auto' | '3d' | 'glyph';
  accessibilityLabel?: string;
  testID?: string;
}

type Glyph = Pick<IconDefinition, 'accessibilityLabel' | 'strokes' | 'duotoneFills' | 'solidFills'>;

const SMALL_CONTROLS = new Set(['sys-confirm', 'sys-cancel']);
const LARGEST_SMALL_CONTROL = 20;

const FLAT_WHEN_DARK = new Set([
  'sys-back',
  'sys-close',
  'sys-chevron-right',
  'sys-chevron-left',
  'sys-chevron-right-glyph',
  'sys-chevron-left-glyph',
  'sys-add',
]);
const LARGEST_FLAT_WHEN_DARK = 24;

function readsBetterAsGlyph(name: string, size: number, isDark: boolean): boolean {
  return (
    (SMALL_CONTROLS.has(name) && size <= LARGEST_SMALL_CONTROL) ||
    (isDark && FLAT_WHEN_DARK.has(name) && size <= LARGEST_FLAT_WHEN_DARK)
  );
}

function ownGlyph(name: string): Glyph | undefined {
  return KALVIO_ICON_REGISTRY[name === 'sys-chevron-right-glyph' ? 'sys-chevron-right' : name];
}

function fallbackGlyph(name: string): Glyph {
  const id = name.startsWith('fam-pet') ? 'fam-pet' : name.startsWith('fam-group') ? 'fam-group' : 'sys-help';
  // The registry's test sees to it that all three are there.
  return KALVIO_ICON_REGISTRY[id]!;
}

/** Draws an icon by its key: as a picture, or as a glyph in the colours of the theme. */
export function KalvioIcon(props: KalvioIconProps) {
  const { name } = props;
  // With another key the icon starts anew, so a picture that once failed to load is tried again.
  return name === 'sys-chevron-left' || name === 'sys-chevron-left-glyph' ? (
    <LeftChevron key={name} {...props} />
  ) : (
    <DrawnIcon key={name} {...props} glyph={ownGlyph(name)} />
  );
}

/** The one glyph outside the registry, and the only one whose label is translated. */
function LeftChevron(props: KalvioIconProps) {
  const { t } = useAppTranslation('ui');
  return (
    <DrawnIcon
      {...props}
      glyph={{ strokes: ['M15 6L9 12L15 18'], accessibilityLabel: t('icons.previous') }}
    />
  );
}

function DrawnIcon({
  name,
  size = 24,
  appearance = 'auto',
  accessibilityLabel,
  testID,
  glyph,
  ...look
}: KalvioIconProps & { glyph: Glyph | undefined }) {
  const { theme } = useTheme();
  const [pictureFailed, setPictureFailed] = useState(false);
  const label = accessibilityLabel ?? glyph?.accessibilityLabel ?? name;
  const id = testID ?? `kalvio-icon-${name}`;

  const flat =
    appearance === 'glyph' || (appearance === 'auto' && readsBetterAsGlyph(name, size, theme.isDark));
  const picture = flat || pictureFailed ? null : getKalvioPngAsset(name);
  if (picture) {
    return (
      <IconPicture
        source={picture}
        size={size}
        label={label}
        testID={id}
        onError={() => setPictureFailed(true)}
      />
    );
  }
  return (
    <View role="img" aria-label={label} testID={id} style={{ width: size, height: size }}>
      <GlyphLayers size={size} glyph={glyph ?? fallbackGlyph(name)} {...look} />
    </View>
  );
}

type GlyphLook = Pick<KalvioIconProps, 'color' | 'duotoneColor' | 'active' | 'strokeWidth'>;

function GlyphLayers({
  size,
  glyph,
  color,
  duotoneColor,
  active = false,
  strokeWidth = 1.85,
}: GlyphLook & { size: number; glyph: Glyph }) {
  const { colors, isDark } = useTheme().theme;
  const ink = color ?? (active ? colors.primary : colors.onSurfaceVariant);
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      {active && glyph.duotoneFills && (
        <Path
          d={glyph.duotoneFills.join('')}
          fill={duotoneColor ?? colors.primarySoft}
          fillOpacity={isDark ? 0.55 : 0.9}
        />
      )}
      <Path
        d={glyph.strokes.join('')}
        stroke={ink}
        strokeWidth={strokeWidth}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {glyph.solidFills && <Path d={glyph.solidFills.join('')} fill={ink} />}
    </Svg>
  );
}
