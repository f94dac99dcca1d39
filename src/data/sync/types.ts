/** How far this device knows the server's changes, and what it last agreed on with the server. */
export interface DeltaSyncMeta {
  /** 0: nothing of the vault has arrived by delta in this scope. */
  sharedCursor: number;
  privateCursor: number;
  /** By entity key: vault kind, entity type and id joined by ":". */
  entityVersions: Record<string, number>;
  entityDigests: Record<string, string>;
  /** Cabinet medicines only: the digest of the record without its stock. */
  cabinetMetaDigests: Record<string, string>;
}
