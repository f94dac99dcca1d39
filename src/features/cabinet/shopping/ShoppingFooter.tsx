import { StyleSheet } from 'react-native';
import { ActionBar } from '@/components/layout/ActionBar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button } from '@/design';

interface ShoppingFooterProps {
  boughtCount: number;
  onMove: () => void;
  onAdd: () => void;
}

/** Offers what comes next: to put away what was bought, else to write something down. */
export function ShoppingFooter({ boughtCount, onMove, onAdd }: ShoppingFooterProps) {
  const { t } = useAppTranslation('report');
  return (
    <ActionBar style={styles.bar}>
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
    </ActionBar>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'center' },
  button: { width: '100%', maxWidth: 608 },
});
