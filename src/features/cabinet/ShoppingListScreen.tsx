import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { IconButton, SettingsGroupLabel, useTheme } from '@/design';
import type { ShoppingItem } from '@/domain/records/cabinet';
import { share } from '@/platform/share';
import { useSaving } from '@/shell/saving/useSaving';
import { FamilyEmptyState } from '@/shell/sync/FamilyEmptyState';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CabinetPage } from './CabinetPage';
import { AddItemSheet } from './shopping/AddItemSheet';
import { ItemRow } from './shopping/ItemRow';
import { ShoppingFooter } from './shopping/ShoppingFooter';
import { isUrgent, moveToCabinet, openItems, shareText } from './shopping/shoppingList';

/** What the family is to buy. What was bought goes from here into the cabinet. */
export function ShoppingListScreen() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  const shoppingItems = useKalvioStore((state) => state.snapshot.shoppingItems);
  const members = useKalvioStore((state) => state.snapshot.members);
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  const { save } = useSaving(t('errorState.defaultTitle', { ns: 'ui' }));
  const [isAdding, setIsAdding] = useState(false);
  const showToast = useKalvioStore((state) => state.showToast);
  const toggleShoppingPurchased = useKalvioStore((state) => state.toggleShoppingPurchased);
  const deleteShoppingItem = useKalvioStore((state) => state.deleteShoppingItem);

  const items = openItems(shoppingItems);
  const urgent = items.filter(isUrgent);
  const planned = items.filter((item) => !isUrgent(item));
  const bought = items.filter((item) => item.isPurchased);

  const handleShareList = async () => {
    const shared = items.filter(({ visibility }) => visibility !== 'PRIVATE');
    if (shared.length === 0) {
      showToast(t(items.length === 0 ? 'shopping.toast.empty' : 'shopping.toast.onlyPrivate'));
      return;
    }
    try {
      await share.text(shareText(shared, spaceName, locale), t('shopping.shareTitle'));
    } catch {
      showToast(t('shopping.toast.shareError'));
    }
  };
  const handleTransferPurchased = () =>
    save('move', async () => {
      const count = await moveToCabinet(bought, useKalvioStore.getState);
      // When nothing was moved, the store has said why.
      if (count > 0) showToast(t('shopping.toast.transferred', { count }));
    });
  const rows = (section: readonly ShoppingItem[]) =>
    section.map((item) => (
      <ItemRow
        key={item.id}
        item={item}
        members={members}
        // Named by what it changes: a second press that means the opposite counts as well.
        onToggle={() => save(`${item.id} ${item.isPurchased}`, () => toggleShoppingPurchased(item.id))}
        onDelete={() => save(`delete ${item.id}`, () => deleteShoppingItem(item.id))}
      />
    ));
  return (
    <CabinetPage
      title={t('shopping.title')}
      subtitle={t('shopping.subtitle', { space: spaceName })}
      rightAction={
        <View style={styles.actions}>
          <IconButton
            icon="sys-add"
            accessibilityLabel={t('shopping.a11y.addItem')}
            onPress={() => setIsAdding(true)}
          />
          <IconButton
            icon="sys-share"
            accessibilityLabel={t('shopping.a11y.shareList')}
            onPress={handleShareList}
          />
        </View>
      }
      footer={
        <ShoppingFooter
          boughtCount={bought.length}
          onMove={handleTransferPurchased}
          onAdd={() => setIsAdding(true)}
        />
      }
    >
      {items.length === 0 && (
        <FamilyEmptyState
          icon="sys-shopping"
          title={t('shopping.empty.title')}
          description={t('shopping.empty.description')}
          actionLabel={t('shopping.empty.action')}
          onAction={() => setIsAdding(true)}
        />
      )}
      {urgent.length > 0 && (
        <View style={{ gap: spacing.sm }}>
          <SettingsGroupLabel
            title={t('shopping.sections.urgent')}
            trailing={
              <Text style={[typography.labelMd, { color: colors.error }]}>
                {t('shopping.itemsCount', { count: urgent.length })}
              </Text>
            }
          />
          {rows(urgent)}
        </View>
      )}
      {planned.length > 0 && (
        <View style={{ gap: spacing.sm }}>
          <SettingsGroupLabel title={t('shopping.sections.planned')} />
          {rows(planned)}
        </View>
      )}
      <AddItemSheet visible={isAdding} onClose={() => setIsAdding(false)} />
    </CabinetPage>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row' },
});
