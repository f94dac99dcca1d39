/*
 * Draws the tabs of a compact window as one row of equal items on a glass surface. The bar keeps
 * no selection of its own: the parent passes activeTab, the item with the same key is marked, and
 * a press hands that item's key back through onSelectTab. The mark therefore moves only when the
 * parent renders again with another activeTab.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DESTINATIONS } from './destinations';
import type { DestinationItemProps, DestinationsProps } from './destinationsProps';

/**
 * The least padding under the items, used where the bottom inset is smaller: an inset of 0 gives
 * 8, an inset of 34 gives 34.
 */
const SMALLEST_SPACE_BELOW = 8;

/** The four tabs at the foot of a phone's window. */
export function BottomBar({ activeTab, onSelectTab }: DestinationsProps) {
  const { colors, componentSizes } = useTheme().theme;
  const insets = useSafeAreaInsets();
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      borderRadius={0}
      style={{
        minHeight: componentSizes.navBarHeight,
        paddingBottom: Math.max(insets.bottom, SMALLEST_SPACE_BELOW),
        borderTopWidth: 1,
        borderTopColor: colors.glass.rimBorder,
      }}
    >
      <View role="tablist" style={styles.items}>
        {DESTINATIONS.filter(({ isTab }) => isTab).map((destination) => (
          <BarItem
            key={destination.key}
            destination={destination}
            selected={destination.key === activeTab}
            onPress={() => onSelectTab(destination.key)}
          />
        ))}
      </View>
    </GlassSurface>
  );
}

/**
 * Selection changes the pill, the icon and the label, while focus and pressing change the
 * Pressable around them. The pill has a fixed size, so the icon can grow from 24 to 26 without
 * moving the label, and its transparent border at rest means that selection colours a border that
 * already takes up its space.
 */
function BarItem({ destination: { key, icon }, selected, onPress }: DestinationItemProps) {
  const { colors, elevation, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  // The key also picks the label's text and the testID, so a new tab needs an accent and a nav
  // text under the same key.
  const accent = colors.navAccents[key];
  return (
    <Pressable
      {...focusHandlers}
      role="tab"
      aria-selected={selected}
      aria-label={t(`nav.${key}`)}
      onPress={onPress}
      testID={`nav-${key}`}
      style={({ pressed }) => [
        styles.item,
        pressed && styles.pressed,
        focused ? [ringOutline(colors), styles.ringInside] : noBrowserRing,
      ]}
    >
      <View
        style={[
          styles.pill,
          { borderRadius: radius.full },
          selected
            ? [{ backgroundColor: accent.pill, borderColor: colors.glass.rimBorder }, elevation.sm]
            : styles.restingPill,
        ]}
      >
        <DecorativeIcon
          name={icon}
          size={selected ? 26 : 24}
          color={selected ? accent.pillFg : accent.fg}
          duotoneColor={accent.duotone}
          active={selected}
          appearance="3d"
        />
      </View>
      <Text
        numberOfLines={1}
        style={[
          typography.labelSm,
          { color: selected ? accent.pillFg : colors.onSurfaceVariant, fontWeight: selected ? '700' : '500' },
        ]}
      >
        {t(`nav.${key}`)}
      </Text>
    </Pressable>
  );
}

/**
 * With flex 1 and minWidth 0 the items share the width evenly however long their labels are; a
 * label that does not fit is cut at one line.
 */
const styles = StyleSheet.create({
  items: { flexDirection: 'row', paddingTop: 6 },
  item: { flex: 1, minWidth: 0, minHeight: 54, alignItems: 'center', justifyContent: 'center', gap: 3 },
  pressed: { opacity: 0.85 },
  // The bar cuts off what lies outside it.
  ringInside: { outlineOffset: -2 },
  pill: {
    width: 56,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'transparent',
  },
  restingPill: { opacity: 0.85 },
});
