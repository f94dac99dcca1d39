import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import type { FamilySettings } from '@/domain/records/settings';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Changes the family's settings, and says what follows from it once it is done. */
export function changeSettings(patch: Partial<FamilySettings>, done?: TextKey<'family'>): void {
  startSaving(async () => {
    const { updateFamilySettings, showToast } = useKalvioStore.getState();
    if ((await updateFamilySettings(patch)) && done) showToast(tCore(done, { ns: 'family' }));
  });
}
