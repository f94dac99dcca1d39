import { useAppTranslation } from '@/core/useAppTranslation';
import { isFamilyToCome } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What stands in place of "none" while the family is still on its way to this device; null once it has arrived. */
export function useFamilyOnItsWay(): string | null {
  const { t } = useAppTranslation('today');
  const hasExpired = useKalvioStore((state) => state.syncStatus === 'auth_expired');
  const isToCome = useKalvioStore(isFamilyToCome);
  if (!isToCome) return null;
  return t(hasExpired ? 'header.sync.signIn' : 'header.sync.syncing');
}
