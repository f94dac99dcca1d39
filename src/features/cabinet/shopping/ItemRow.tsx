import { Pressable, StyleSheet, Text, View } from 'react-native';
import { CheckMark } from '@/components/controls/ChoiceMarks';
import { pressOnSpace } from '@/components/controls/spaceKey';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, IconButton, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { ShoppingItem } from '@/domain/records/cabinet';
import type { FamilyMember } from '@/domain/records/member';
import { isUrgent, itemDetails, itemTitle } from './shoppingList';

const BOUGHT_OPACITY = 0.65;

interface ItemRowProps {
  item: ShoppingItem;
  members: readonly FamilyMember[];
  onToggle: () => void;
  onDelete: () => void;
}

export function ItemRow({ item, members, onToggle, onDelete }: ItemRowProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  const { focused, focusHandlers } = useFocusRing();
  const { isPurchased } = item;
  return (
    <Card
      style={[styles.line, { gap: spacing.xs, paddingVertical: spacing.sm, paddingHorizontal: spacing.md }]}
      testID={`shopping-item-${item.id}`}
    >
      <Pressable
        {...focusHandlers}
        {...pressOnSpace(onToggle)}
        role="checkbox"
        aria-checked={isPurchased}
        onPress={() => onToggle()}
        style={[
          styles.line,
          styles.rest,
          { gap: spacing.md, minHeight: componentSizes.touchMin, borderRadius: radius.xs },
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      >
        <CheckMark checked={isPurchased} />
        <View style={styles.rest}>
          <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
            <Text
              style={[
                typography.titleSm,
                styles.title,
                { color: colors.onSurface },
                isPurchased && styles.bought,
              ]}
            >
              {itemTitle(item, locale)}
            </Text>
            <View>
              {isPurchased ? (
                <Badge tone="success" label={t('shopping.badge.purchased')} />
              ) : (
                isUrgent(item) && <Badge tone="warning" label={t('shopping.badge.low')} />
              )}
            </View>
          </View>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {itemDetails(item, members, locale)}
          </Text>
        </View>
      </Pressable>
      <IconButton
        icon="sys-delete"
        accessibilityLabel={t('shopping.a11y.deleteItem')}
        onPress={() => onDelete()}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  rest: { flex: 1, minWidth: 0 },
  title: { flexGrow: 1, flexShrink: 1 },
  bought: { textDecorationLine: 'line-through', opacity: BOUGHT_OPACITY },
});
