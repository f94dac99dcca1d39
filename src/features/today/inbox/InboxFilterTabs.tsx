/*
 * Draws the tabs that narrow the inbox to one category, each with the number of its unread items.
 * The chosen filter belongs to the parent: a press calls onSelect, and the tab looks active once
 * the parent passes that key back. The items serve only for counting here; choosing which of them
 * are listed happens elsewhere.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { pressOnSpace } from '@/components/controls/spaceKey';
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import type { InboxItem, NotificationCategory } from '@/notifications/types';
import { cappedCount } from '../cappedCount';

export type InboxFilter = 'ALL' | NotificationCategory;

/**
 * Gives the order of the tabs. The label is a text key, translated at each render so that it
 * follows the language.
 */
const filters: ReadonlyArray<{ key: InboxFilter; label: TextKey<'ui'> }> = [
  { key: 'ALL', label: 'notifications.filters.all' },
  { key: 'INTAKE', label: 'notifications.filters.intake' },
  { key: 'FAMILY', label: 'notifications.filters.family' },
  { key: 'CABINET', label: 'notifications.filters.cabinet' },
  { key: 'SYSTEM', label: 'notifications.filters.system' },
];

interface InboxFilterTabsProps {
  items: readonly InboxItem[];
  active: InboxFilter;
  onSelect: (filter: InboxFilter) => void;
}

/**
 * Counts compare an item's category with the key of the tab. No item has the category ALL, so that
 * tab shows no number however much is unread. Ten unread items of FAMILY show as "9+" on their own
 * tab, nine as "9", and none leaves the number out.
 */
export function InboxFilterTabs({ items, active, onSelect }: InboxFilterTabsProps) {
  const { t } = useAppTranslation('ui');
  return (
    <SidewaysRow style={styles.scroll} contentContainerStyle={styles.scrolled}>
      <View role="tablist" aria-label={t('notifications.title')} style={styles.tabs}>
        {filters.map(({ key, label }) => (
          <FilterTab
            key={key}
            label={t(label)}
            unreadCount={items.filter((item) => item.category === key && !item.read).length}
            active={key === active}
            testID={`inbox-filter-${key}`}
            onPress={() => onSelect(key)}
          />
        ))}
      </View>
    </SidewaysRow>
  );
}

interface FilterTabProps {
  label: string;
  unreadCount: number;
  active: boolean;
  testID: string;
  onPress: () => void;
}

/**
 * Focus swaps the thin border for the ring, and both entries must come after the plain styles to
 * override them. Border and padding take 1 + 14 = 15 on each side; with the padding at 13 the ring
 * has the other 2, so the label stays in place.
 */
function FilterTab({ label, unreadCount, active, testID, onPress }: FilterTabProps) {
  const { colors, componentSizes, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  // One colour for label and number, as both lie on the same fill.
  const color = active ? colors.onPrimary : colors.onSurface;
  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(onPress)}
      role="tab"
      aria-selected={active}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tab,
        noBrowserRing,
        {
          minHeight: componentSizes.buttonSm,
          borderRadius: radius.full,
          backgroundColor: active ? colors.primary : colors.glass.cardFill,
          borderColor: active ? colors.primary : colors.glass.rimBorder,
          opacity: pressed ? opacity.pressed : 1,
        },
        focused && [ringBorder(colors), styles.ringRoom],
      ]}
    >
      <Text style={[typography.labelLg, { color }]}>{label}</Text>
      {unreadCount > 0 && (
        <Text style={[typography.labelMd, typography.tabular, styles.count, { color }]}>
          {cappedCount(unreadCount, 9)}
        </Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 0 },
  scrolled: { paddingHorizontal: 16 },
  tabs: { flexDirection: 'row', gap: 8 },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderWidth: 1,
  },
  // The ring is wider than the border by this much: focus moves nothing.
  ringRoom: { paddingHorizontal: 13 },
  count: { fontWeight: '700' },
});
