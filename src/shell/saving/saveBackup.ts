import { tCore } from '@/core/texts';
import { downloadOrShareTextFile } from '@/data/export/exportFiles';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { useKalvioStore } from '@/store/useKalvioStore';

export const JSON_TYPE = 'application/json;charset=utf-8';

/** Hands the user a family as a file, his present one unless another is named, and says how that went. */
export async function handleExportBackup(family?: AppSnapshot): Promise<void> {
  const { exportLocalJson, showToast } = useKalvioStore.getState();
  const text = exportLocalJson(family);
  const isShared = await downloadOrShareTextFile('kalvio-backup.json', text, JSON_TYPE).catch(() => false);
  showToast(
    tCore(isShared ? 'security.backupSavedToast' : 'security.backupSaveFailedToast', { ns: 'profile' }),
  );
}
