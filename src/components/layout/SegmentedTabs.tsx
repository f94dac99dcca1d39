import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { FittedText } from '../controls/FittedText';
import { PressArea } from '../controls/PressArea';
import { useLargeText } from './useLargeText';

const ICON_SIZE = 18;
const SMALLEST_LABEL = 0.8;
/** The track's inner space, which belongs to the tabs as well. */
const REACH = { top: 4, bottom: 4 };

export interface SegmentedTabItem<Key extends string = string> {
  key: Key;
  label: string;
  icon?: string;
}

interface SegmentedTabsProps<Key extends string> {
  items: readonly SegmentedTabItem<Key>[];
  activeKey: Key;
  /** Also for the tab that is active already. */
  onSelect: (key: Key) => void;
}

export function SegmentedTabs<Key extends string>({ items, activeKey, onSelect }: SegmentedTabsProps<Key>) {
  const { colors, radius, spacing } = useTheme().theme;
  const largeText = useLargeText();
  return (
    <View
      role="tablist"
      style={[
        styles.track,
        {
          padding: spacing.xs,
          gap: spacing.xs,
          flexDirection: largeText ? 'column' : 'row',
          borderRadius: largeText ? radius.xl : radius.full,
          backgroundColor: colors.glass.cardSubtleFill,
          borderColor: colors.glass.rimBorder,
        },
      ]}
    >
      {items.map(({ key, label, icon }) => (
        <Tab key={key} label={label} icon={icon} active={key === activeKey} onPress={() => onSelect(key)} />
      ))}
    </View>
  );
}

interface TabProps {
  label: string;
  icon?: string;
  active: boolean;
  onPress: () => void;
}

function Tab({ label, icon, active, onPress }: TabProps) {
  const { theme } = useTheme();
  const { colors, radius, spacing, typography } = theme;
  const content = active ? colors.primary : colors.onSurfaceVariant;
  return (
    <PressArea
      role="tab"
      aria-selected={active}
      reach={REACH}
      onPress={onPress}
      style={[
        styles.tab,
        {
          minHeight: theme.componentSizes.buttonSm,
          paddingHorizontal: spacing.sm,
          borderRadius: radius.full,
        },
        active
          ? {
              backgroundColor: colors.glass.hero3dFill,
              borderColor: colors.glass.rimLight,
              ...theme.elevation.sm,
            }
          : styles.resting,
      ]}
    >
      {icon && <DecorativeIcon name={icon} size={ICON_SIZE} active={active} color={content} />}
      <FittedText
        minimumScale={SMALLEST_LABEL}
        style={[typography.labelLg, styles.label, { color: content, fontWeight: active ? '600' : '500' }]}
      >
        {label}
      </FittedText>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  track: { borderWidth: 1 },
  tab: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderWidth: 1,
  },
  // As wide as the border of the active tab, so that nothing moves when another becomes active.
  resting: { borderColor: 'transparent' },
  label: { flexShrink: 1 },
});
