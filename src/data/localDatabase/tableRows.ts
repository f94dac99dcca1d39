import type { DatabaseConnection, SqlValue } from '@/platform/database/types';

/** A row of a database that another version or app made: any column may be missing. */
export type TableRow = Partial<Record<string, SqlValue>>;

export async function hasTable(connection: DatabaseConnection, name: string): Promise<boolean> {
  const found = await connection.first("SELECT name FROM sqlite_master WHERE type = 'table' AND name = ?", [
    name,
  ]);
  return found !== null;
}

/** The tables of older files, beside the one that each file is about. */
type OldTable =
  | 'sync_outbox'
  | 'course_drafts'
  | 'cabinet_medicines'
  | 'medication_stocks'
  | 'intake_slots'
  | 'shopping_items';

/** Reads a table that need not be there: one that cannot be read counts as empty. */
export function readRows<Row extends TableRow>(
  connection: DatabaseConnection,
  table: OldTable,
): Promise<Row[]> {
  return connection.all<Row>(`SELECT * FROM ${table}`).catch(() => []);
}
