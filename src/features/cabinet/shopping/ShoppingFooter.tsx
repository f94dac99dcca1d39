import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, GlassSurface, useBreakpoint, useTheme } from '@/design';

const LEAST_SPACE_BELOW = 14;
/** On wide windows the feedback button floats in the lower left corner. */
const FEEDBACK_SPACE = 80;

interface ShoppingFooterProps {
  boughtCount: number;
  onMove: () => void;
  onAdd: () => void;
}

/** Offers what comes next: to put away what was bought, else to write something down. */
export function ShoppingFooter({ boughtCount, onMove, onAdd }: ShoppingFooterProps) {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { isCompact } = useBreakpoint();
  const { bottom } = useSafeAreaInsets();
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      highlightTop={false}
      borderRadius={0}
      style={[
        styles.bar,
        {
          paddingTop: spacing.md,
          paddingHorizontal: isCompact ? spacing.lg : FEEDBACK_SPACE,
          paddingBottom: Math.max(bottom, LEAST_SPACE_BELOW),
          borderTopColor: colors.glass.rimBorder,
        },
      ]}
    >
      {boughtCount > 0 ? (
        <Button
          icon="nav-medications"
          label={t('shopping.actions.transferPurchased', { count: boughtCount })}
          onPress={() => onMove()}
          style={styles.button}
          testID="shopping-move-btn"
        />
      ) : (
        <Button
          variant="secondary"
          icon="sys-add"
          label={t('shopping.actions.addToList')}
          onPress={() => onAdd()}
          style={styles.button}
          testID="shopping-add-btn"
        />
      )}
    </GlassSurface>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'center', borderTopWidth: 1 },
  button: { width: '100%', maxWidth: 608 },
});
