/*
 * Draws the destinations as a vertical list on a glass surface, in a narrow form with the label
 * under the icon and a wide form with the label beside it. SideRail takes isDrawer from its parent
 * and hands it to the brand and to each item, so that they switch form together. As in the bottom
 * bar, the selection belongs to the parent: an item only reports its key when pressed. The brand
 * lies inside the scroll area and scrolls away with the items.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DESTINATIONS } from './destinations';
import type { DestinationItemProps, DestinationsProps } from './destinationsProps';

/**
 * The least padding above and below, compared with each inset separately: insets of 24 at the top
 * and 0 at the bottom give 24 and 16.
 */
const SMALLEST_SPACE_AT_ENDS = 16;

interface SideRailProps extends DestinationsProps {
  /** The wide form, with the labels beside the icons. */
  isDrawer: boolean;
}

/** All destinations at the left edge of a tablet's or computer's window. */
export function SideRail({ activeTab, onSelectTab, isDrawer }: SideRailProps) {
  // Both widths are fixed by the theme and do not follow the content, so a label in a longer
  // language is cut at one line and does not widen the rail.
  const { colors, componentSizes } = useTheme().theme;
  const insets = useSafeAreaInsets();
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      borderRadius={0}
      style={{
        width: isDrawer ? componentSizes.drawerWidth : componentSizes.railWidth,
        paddingTop: Math.max(insets.top, SMALLEST_SPACE_AT_ENDS),
        paddingBottom: Math.max(insets.bottom, SMALLEST_SPACE_AT_ENDS),
        borderRightWidth: 1,
        borderRightColor: colors.glass.rimBorder,
      }}
    >
      {/* A phone on its side is wide enough for the rail but lower than its items. */}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <Brand isDrawer={isDrawer} />
        <View role="tablist" aria-orientation="vertical" style={isDrawer ? styles.rows : styles.column}>
          {DESTINATIONS.map((destination) => (
            <RailItem
              key={destination.key}
              destination={destination}
              isDrawer={isDrawer}
              selected={destination.key === activeTab}
              onPress={() => onSelectTab(destination.key)}
            />
          ))}
        </View>
      </ScrollView>
    </GlassSurface>
  );
}

/**
 * Heads the list and cannot be pressed. The narrow form sets a thin rule under the icon to part it
 * from the items; the wide form has two lines of text beside it instead. The navigation test tells
 * the two forms apart by the second of these lines, so it must stay out of the narrow form.
 */
function Brand({ isDrawer }: Pick<SideRailProps, 'isDrawer'>) {
  const { colors, typography } = useTheme().theme;
  // Made before the branch, so both forms show the icon with the same size and spoken label.
  const icon = <KalvioIcon name="app-icon" size={38} accessibilityLabel="Kalvio" />;
  if (!isDrawer) {
    return (
      <View style={styles.railBrand}>
        {icon}
        <View style={[styles.rule, { backgroundColor: colors.glass.rimBorder }]} />
      </View>
    );
  }
  return (
    <View style={styles.drawerBrand}>
      {icon}
      <View>
        <Text style={[typography.titleLg, styles.name, { color: colors.onSurface }]}>Kalvio</Text>
        <Text style={[typography.labelSm, { color: colors.onSurfaceVariant }]}>Orvane</Text>
      </View>
    </View>
  );
}

/**
 * Draws one destination as a tab in either form. The style list is in order of precedence: the
 * shared look comes first, then the form, the selection, pressing and focus, and a later entry
 * wins where two set the same property. The selected background and border must therefore stay
 * after styles.item, whose transparent border they colour.
 */
function RailItem({
  destination: { key, icon },
  isDrawer,
  selected,
  onPress,
}: DestinationItemProps & Pick<SideRailProps, 'isDrawer'>) {
  const { colors, componentSizes, elevation, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  const accent = colors.navAccents[key];
  // One colour serves both icon and label here, unlike in the bottom bar, where a resting label
  // takes a neutral colour and only its icon the accent.
  const color = selected ? accent.pillFg : accent.fg;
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
        isDrawer ? styles.rowItem : styles.columnItem,
        { minHeight: componentSizes.touchMin, borderRadius: radius.full },
        selected && [{ backgroundColor: accent.pill, borderColor: colors.glass.rimBorder }, elevation.sm],
        pressed && styles.pressed,
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <DecorativeIcon
        name={icon}
        size={24}
        color={color}
        duotoneColor={accent.duotone}
        active={selected}
        appearance="3d"
      />
      <Text
        numberOfLines={1}
        style={[
          isDrawer ? typography.labelLg : typography.labelSm,
          { color },
          selected ? styles.selectedLabel : styles.restingLabel,
        ]}
      >
        {t(`nav.${key}`)}
      </Text>
    </Pressable>
  );
}

/**
 * Each item has its border at rest too, only transparent, so selecting one does not shift its
 * neighbours by a pixel. The item itself sets no direction: columnItem keeps the default column,
 * and rowItem turns it into a row.
 */
const styles = StyleSheet.create({
  // The last item can be scrolled clear of the feedback button.
  content: { paddingBottom: 64 },
  railBrand: { alignItems: 'center', gap: 12, paddingBottom: 12 },
  rule: { width: 36, height: 1 },
  drawerBrand: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 20,
    paddingBottom: 20,
  },
  name: { fontWeight: '700' },
  column: { gap: 6, paddingHorizontal: 4 },
  rows: { gap: 6, paddingHorizontal: 12 },
  item: { alignItems: 'center', borderWidth: 1, borderColor: 'transparent' },
  columnItem: { justifyContent: 'center', gap: 2, paddingVertical: 6 },
  rowItem: { flexDirection: 'row', gap: 14, paddingHorizontal: 16 },
  pressed: { opacity: 0.86 },
  selectedLabel: { fontWeight: '600' },
  restingLabel: { fontWeight: '500', opacity: 0.85 },
});
