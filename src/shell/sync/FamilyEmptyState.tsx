import { EmptyState, type EmptyStateProps } from '@/components/layout/EmptyState';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useFamilyOnItsWay } from './useFamilyOnItsWay';

/**
 * Stands in place of a list of the family's that has nothing to show. While the family is still on its way to this device
 * it says so: whoever followed a call to add something would enter it twice.
 */
export function FamilyEmptyState(props: EmptyStateProps) {
  const onItsWay = useFamilyOnItsWay();
  const syncError = useKalvioStore((state) => state.syncError);
  if (!onItsWay) return <EmptyState {...props} />;
  return <EmptyState icon="sys-sync" title={onItsWay} description={syncError ?? undefined} />;
}
