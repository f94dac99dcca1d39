import { computeCabinetMetaDigest, computeEntityDigest } from './entityDigest';
import type { VaultKind } from './entityKey';
import type { DeltaSyncMeta } from './types';

export interface DeltaMetaEdit {
  isAgreed(key: string, entityType: string, payload: object): boolean;
  recordVersion(key: string, version: number): void;
  /** Both sides now hold the record in this form. */
  agreeOn(key: string, entityType: string, payload: object): void;
  /** The record is gone, or has to be sent again. */
  forgetDigests(key: string): void;
  forgetVault(vaultKind: VaultKind): void;
  result(cursors: Pick<DeltaSyncMeta, 'sharedCursor' | 'privateCursor'>): DeltaSyncMeta;
}

/** Changes a copy of the bookkeeping. */
export function editDeltaMeta(meta: DeltaSyncMeta): DeltaMetaEdit {
  const entityVersions = { ...meta.entityVersions };
  const entityDigests = { ...meta.entityDigests };
  const cabinetMetaDigests = { ...meta.cabinetMetaDigests };
  return {
    isAgreed: (key, entityType, payload) => entityDigests[key] === computeEntityDigest(payload, entityType),
    recordVersion(key, version) {
      entityVersions[key] = version;
    },
    agreeOn(key, entityType, payload) {
      entityDigests[key] = computeEntityDigest(payload, entityType);
      if (entityType === 'cabinet_medicine') cabinetMetaDigests[key] = computeCabinetMetaDigest(payload);
    },
    forgetDigests(key) {
      delete entityDigests[key];
      delete cabinetMetaDigests[key];
    },
    forgetVault(vaultKind) {
      for (const map of [entityVersions, entityDigests, cabinetMetaDigests]) {
        for (const key of Object.keys(map)) if (key.startsWith(`${vaultKind}:`)) delete map[key];
      }
    },
    result: ({ sharedCursor, privateCursor }) => ({
      sharedCursor,
      privateCursor,
      entityVersions,
      entityDigests,
      cabinetMetaDigests,
    }),
  };
}
