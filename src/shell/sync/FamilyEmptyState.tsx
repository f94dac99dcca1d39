import { EmptyState, type EmptyStateProps } from '@/components/layout/EmptyState';
import { useAppTranslation } from '@/core/useAppTranslation';
import { isFamilyToCome } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

/**
 * Stands in place of a list of the family's that has nothing to show. While the family is still on its way to this device
 * it says so: whoever followed a call to add something would enter it twice.
 */
export function FamilyEmptyState(props: EmptyStateProps) {
  const { t } = useAppTranslation('today');
  const isToCome = useKalvioStore(isFamilyToCome);
  const syncError = useKalvioStore((state) => state.syncError);
  if (!isToCome) return <EmptyState {...props} />;
  return <EmptyState icon="sys-sync" title={t('header.sync.syncing')} description={syncError ?? undefined} />;
}
