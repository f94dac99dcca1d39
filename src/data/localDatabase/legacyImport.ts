import { isDevSandboxHost } from '@/core/appConfig';
import { deleteDatabaseFiles, openDatabase } from '@/platform/database';
import type { DatabaseConnection } from '@/platform/database/types';
import { databaseFileExists, LEGACY_APP_DB_NAME } from './databaseFiles';
import { convertLegacyRowsToSnapshot, type LegacyImport, type LegacyRows } from './legacyRows';
import { hasTable, readRows } from './tableRows';

/**
 * Reads the predecessor app's family, if its file is there. The file stays until `deleteLegacyDb`, which is
 * called once the family is saved; only a file that holds none is deleted here. After a failure it gives null,
 * and the next start tries again.
 */
export async function tryImportLegacyDb(): Promise<LegacyImport | null> {
  if (isDevSandboxHost() || !(await databaseFileExists(LEGACY_APP_DB_NAME))) return null;
  let legacy: DatabaseConnection | undefined;
  try {
    legacy = await openDatabase(LEGACY_APP_DB_NAME);
    const family = await readFamily(legacy);
    await legacy.close().catch(() => {});
    if (!family) await deleteLegacyDb();
    return family;
  } catch {
    await legacy?.close().catch(() => {});
    return null;
  }
}

export function deleteLegacyDb(): Promise<void> {
  return deleteDatabaseFiles(LEGACY_APP_DB_NAME);
}

async function readFamily(legacy: DatabaseConnection): Promise<LegacyImport | null> {
  if (!(await hasTable(legacy, 'family_members'))) return null;
  // A failure here ends the import, so that the file stays; the other tables may be missing.
  const members = await legacy.all<LegacyRows['family_members'][number]>('SELECT * FROM family_members');
  if (members.length === 0) return null;
  return convertLegacyRowsToSnapshot({
    family_members: members,
    cabinet_medicines: await readRows(legacy, 'cabinet_medicines'),
    medication_stocks: await readRows(legacy, 'medication_stocks'),
    intake_slots: await readRows(legacy, 'intake_slots'),
    shopping_items: await readRows(legacy, 'shopping_items'),
    sync_outbox: await readRows(legacy, 'sync_outbox'),
  });
}
