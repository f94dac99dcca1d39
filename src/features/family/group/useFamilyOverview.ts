import { useState } from 'react';
import type { FamilyOverview } from '@/data/server/types';
import { useKalvioStore } from '@/store/useKalvioStore';
import { type FamilyMark, familyMarkOf, fetchFamilyOverview, isSameFamily } from './familyOverview';
import { groupServices } from './groupServices';

/** The family group as the server last described it, while the screen is there. Null until it does. */
export function useFamilyOverview() {
  const session = useKalvioStore((state) => state.session);
  const syncScopeId = useKalvioStore((state) => state.syncScopeId);
  const [held, setHeld] = useState<{ overview: FamilyOverview; of: FamilyMark } | null>(null);

  const hold = (overview: FamilyOverview) =>
    setHeld({ overview, of: familyMarkOf(useKalvioStore.getState()) });

  return {
    cloudOverview:
      held && isSameFamily(held.of, familyMarkOf({ session, syncScopeId }), held.overview)
        ? held.overview
        : null,
    hold,
    /** Without an answer the last overview stays. */
    async loadFamilyOverview(): Promise<void> {
      const overview = await fetchFamilyOverview(groupServices);
      if (overview) hold(overview);
    },
  };
}
