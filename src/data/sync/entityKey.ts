export const VAULT_KINDS = ['shared', 'private'] as const;

/** The two halves of the family's data; the server keeps each with a cursor of its own. */
export type VaultKind = (typeof VAULT_KINDS)[number];

export interface DeltaEntityKeyParts {
  vaultKind: VaultKind;
  /** As the key has it: it may come from a version that knows more types. */
  entityType: string;
  entityId: string;
}

/** The server may name a type that this version does not know. */
export function deltaEntityKey(vaultKind: VaultKind, entityType: string, entityId: string): string {
  return `${vaultKind}:${entityType}:${entityId.trim()}`;
}

/** Only the id may hold further colons. */
export function parseDeltaEntityKey(key: string): DeltaEntityKeyParts | null {
  const [, vault, entityType, entityId] = /^([^:]+):([^:]+):(.+)$/s.exec(key) ?? [];
  const vaultKind = VAULT_KINDS.find((kind) => kind === vault);
  return vaultKind && entityType && entityId ? { vaultKind, entityType, entityId } : null;
}
