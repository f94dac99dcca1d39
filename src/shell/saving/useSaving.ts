import { useRef, useState } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';
import { startSaving } from './startSaving';

export type Save = (name: string, task: () => Promise<void>) => void;

/**
 * Saves changes by their names. A second press on the same one does nothing while the first is being saved; another
 * change has its turn. What cannot be saved is said by the toast `failure`, and whatever the task had after it is left
 * out.
 */
export function useSaving(failure: string): { busy: boolean; save: Save } {
  const underWay = useRef(new Set<string>());
  const [busy, setBusy] = useState(false);

  const save: Save = async (name, task) => {
    const names = underWay.current;
    if (names.has(name)) return;
    names.add(name);
    setBusy(true);
    await startSaving(task, () => useKalvioStore.getState().showToast(failure));
    names.delete(name);
    setBusy(names.size > 0);
  };
  return { busy, save };
}
