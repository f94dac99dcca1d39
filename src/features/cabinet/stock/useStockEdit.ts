import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { logger } from '@/core/logger';
import { isWholePackMedicine, normalizeWholePackMedicine } from '@/domain/cabinet/packs';
import { offeredBatches } from './offeredBatches';
import type { StockAdjustSheetProps } from './StockAdjustSheet';
import { beginStockEdit, followStore, pickBatch, readStockChange, type StockEdit } from './stockEdit';

/** What the user is changing in the sheet, and how it is saved. */
export function useStockEdit({
  medicine: stored,
  initialBatchId = null,
  onClose,
  onAdjustStock,
  onUpdateBatch,
  onRemoveBatch,
}: StockAdjustSheetProps) {
  const medicine = normalizeWholePackMedicine(stored);
  const { running, run } = useSingleFlight<'save' | 'remove'>();
  const [failure, setFailure] = useState<'refused' | 'failed' | null>(null);
  const [kept, setEdit] = useState(() => beginStockEdit(medicine, initialBatchId));
  // The store shows a change before it is saved. Should that fail, the fields must still hold what was typed.
  const edit = running ? kept : followStore(kept, medicine, initialBatchId);
  if (edit !== kept) setEdit(edit);

  const apply = (name: 'save' | 'remove', change: () => Promise<boolean>) => {
    const task = async () => {
      setFailure(null);
      setEdit((present) => ({ ...present, error: null, filledWith: null }));
      if (await change()) onClose();
      else setFailure('refused');
    };
    run(name, task).catch((error: unknown) => {
      logger.warn('Cabinet', String(error));
      setFailure('failed');
    });
  };

  return {
    medicine,
    isWholePacks: isWholePackMedicine(medicine),
    offered: offeredBatches(medicine, [initialBatchId, edit.selectedBatchId]),
    edit,
    running,
    failure,
    change(changes: Partial<StockEdit>) {
      setFailure(null);
      setEdit((present) => ({ ...present, ...changes }));
    },
    pick(batchId: string) {
      setFailure(null);
      setEdit(pickBatch(edit, medicine, batchId));
    },
    handleSave() {
      const change = readStockChange(edit, medicine);
      if (change.kind === 'error') {
        setEdit({ ...edit, error: change.error });
        return;
      }
      apply('save', () =>
        change.kind === 'batch'
          ? onUpdateBatch(change.batchId, change.patch)
          : onAdjustStock(change.units, change.options),
      );
    },
    handleRemove() {
      const { selectedBatchId } = edit;
      if (selectedBatchId) apply('remove', () => onRemoveBatch(selectedBatchId));
    },
  };
}

export type StockEditing = ReturnType<typeof useStockEdit>;
