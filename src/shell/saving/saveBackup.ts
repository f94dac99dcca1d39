import { tCore } from '@/core/texts';
import { downloadOrShareTextFile } from '@/data/export/exportFiles';
import { useKalvioStore } from '@/store/useKalvioStore';

export const JSON_TYPE = 'application/json;charset=utf-8';

/** Hands the user his family as a file, and says how that went. */
export async function handleExportBackup(): Promise<void> {
  const { exportLocalJson, showToast } = useKalvioStore.getState();
  const isShared = await downloadOrShareTextFile('kalvio-backup.json', exportLocalJson(), JSON_TYPE);
  showToast(
    tCore(isShared ? 'security.backupSavedToast' : 'security.backupSaveFailedToast', { ns: 'profile' }),
  );
}
