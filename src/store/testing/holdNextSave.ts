import { vi } from 'vitest';
import type { LocalStorageAdapter } from '@/data/localDatabase/types';

/** A slow disk: the next save has `begun` when the store hands it over, and is written only after `release`. */
export function holdNextSave(storage: LocalStorageAdapter) {
  const { saveChanges } = storage;
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const begun = new Promise<void>((resolve) => {
    vi.spyOn(storage, 'saveChanges').mockImplementationOnce(async (...save) => {
      resolve();
      await released;
      await saveChanges(...save);
    });
  });
  return { begun, release };
}
