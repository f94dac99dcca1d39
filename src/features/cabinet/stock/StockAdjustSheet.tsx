import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet } from '@/design';
import type { CabinetBatchPatch } from '@/domain/cabinet/stock';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import { StockAdjustForm } from './StockAdjustForm';
import { findBatch } from './stockEdit';
import { useStockEdit } from './useStockEdit';

/** Each change answers true when it applied and false when it was refused. */
export interface StockAdjustSheetProps {
  visible: boolean;
  medicine: CabinetMedicine;
  /** The batch or pack to begin with; without one, the sheet begins with the one in use. */
  initialBatchId?: string | null;
  onClose: () => void;
  onAdjustStock: (
    remainingUnits: number,
    options: { batchId?: string; packSize?: number },
  ) => Promise<boolean>;
  onUpdateBatch: (batchId: string, patch: CabinetBatchPatch) => Promise<boolean>;
  onRemoveBatch: (batchId: string) => Promise<boolean>;
}

/** Sets a medicine's stock to what the user has counted. */
export function StockAdjustSheet(props: StockAdjustSheetProps) {
  const { visible } = props;
  const [opening, setOpening] = useState({ visible, count: 0 });
  if (opening.visible !== visible) setOpening({ visible, count: opening.count + Number(visible) });
  // Nothing typed survives until the next time.
  return <OpenedSheet key={opening.count} {...props} />;
}

function OpenedSheet(props: StockAdjustSheetProps) {
  const { t } = useAppTranslation('cabinet');
  const stock = useStockEdit(props);
  const batch = findBatch(stock.medicine, stock.edit.selectedBatchId);
  const title = () => {
    if (!batch) return t('stockAdjust.titles.stock');
    if (!stock.isWholePacks) return t('stockAdjust.titles.batch');
    return batch.packStatus === 'ACTIVE' ? t('stockAdjust.titles.activePack') : packName(batch);
  };
  const packName = ({ packIndex }: CabinetBatch) => t('detail.packs.packNumber', { index: packIndex ?? 1 });
  return (
    <BottomSheet visible={props.visible} title={title()} onClose={props.onClose}>
      <StockAdjustForm {...stock} />
    </BottomSheet>
  );
}
