import { useAppTranslation } from '@/core/useAppTranslation';
import { isFamilyToCome } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What stands in place of "none" while the family is still on its way to this device; null once it has arrived. */
export function useFamilyOnItsWay(): string | null {
  const { t } = useAppTranslation('today');
  return useKalvioStore(isFamilyToCome) ? t('header.sync.syncing') : null;
}
