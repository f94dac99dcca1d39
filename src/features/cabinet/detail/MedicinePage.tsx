import { useState } from 'react';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { ConfirmDialog, IconButton } from '@/design';
import { summarizeMedicinePacks } from '@/domain/cabinet/packs';
import { CabinetPage } from '../CabinetPage';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { openMedicineEditor } from '../openMedicine';
import { StockAdjustSheet } from '../stock/StockAdjustSheet';
import type { MedicineView } from '../useMedicine';
import { ActionButtons } from './ActionButtons';
import { CompositionCard } from './CompositionCard';
import { ConsumersCard } from './ConsumersCard';
import { KeepOrRemove } from './KeepOrRemove';
import { PacksCard } from './PacksCard';
import { StorageCard } from './StorageCard';
import { SummaryPanel } from './SummaryPanel';
import { useMedicineActions } from './useMedicineActions';

interface MedicinePageProps {
  view: MedicineView;
  /** Deletes the medicine and leaves the screen. */
  onDelete: () => Promise<void>;
}

/** Opens the stock sheet on a batch or pack; without one, on that in use. */
export type AdjustStock = (batchId?: string) => void;

export function MedicinePage({ view, onDelete }: MedicinePageProps) {
  const { medicine, consumers, alerts, mayEdit } = view;
  const { t, locale } = useAppTranslation('cabinet');
  const actions = useMedicineActions(medicine, onDelete);
  const packs = summarizeMedicinePacks(medicine, locale);
  const [asks, setAsks] = useState<'next-pack' | 'delete' | null>(null);
  const [sheet, setSheet] = useState<{ batchId: string | null } | null>(null);
  const adjust: AdjustStock = (batchId) => setSheet({ batchId: batchId ?? null });
  const mayAdjust = mayEdit ? adjust : undefined;
  return (
    <CabinetPage
      title={t('detail.title')}
      rightAction={
        mayEdit && (
          <IconButton
            icon="sys-edit"
            accessibilityLabel={t('common.edit')}
            onPress={() => openMedicineEditor(medicine.id)}
          />
        )
      }
    >
      <SummaryPanel view={view} isWholePacks={packs.isWholePacks} onAdjust={mayAdjust} />
      <ActionButtons view={view} onAdjust={mayAdjust} onToShopping={actions.addToShopping} />
      {packs.isWholePacks && (
        <PacksCard
          medicine={medicine}
          packs={packs}
          onAdjust={mayAdjust}
          onAddPack={actions.addPack}
          onStartNext={() => setAsks('next-pack')}
        />
      )}
      <ClinicalSafetyCard compact showMemberName alerts={alerts} />
      <CompositionCard medicine={medicine} />
      <StorageCard view={view} onAdjust={mayAdjust} onMarkOpened={actions.markOpened} />
      <ConsumersCard view={view} />
      {mayEdit && (
        <KeepOrRemove
          isArchived={medicine.isArchived}
          onArchive={actions.handleArchive}
          onDelete={() => setAsks('delete')}
        />
      )}

      <StockAdjustSheet
        visible={sheet !== null}
        medicine={medicine}
        initialBatchId={sheet?.batchId}
        // A save that ends late must not close the sheet that was opened after it.
        onClose={() => setSheet((open) => (open === sheet ? null : open))}
        onAdjustStock={actions.adjustStock}
        onUpdateBatch={actions.updateBatch}
        onRemoveBatch={actions.removeBatch}
      />
      <ConfirmDialog
        visible={asks === 'next-pack'}
        title={t('detail.startNextDialog.title')}
        message={t('detail.startNextDialog.message', {
          remaining: formatAmount(packs.activeRemaining, locale),
          unit: stockUnitLabel(medicine, locale),
        })}
        confirmLabel={t('detail.startNextDialog.confirm')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => {
          setAsks(null);
          actions.startNextPack();
        }}
        onCancel={() => setAsks(null)}
      />
      <ConfirmDialog
        danger
        visible={asks === 'delete'}
        title={t('detail.deleteDialog.title', { name: medicine.name })}
        message={
          consumers.length > 0
            ? t('detail.deleteDialog.messageLinked', { count: consumers.length })
            : t('detail.deleteDialog.messageUnlinked')
        }
        confirmLabel={t('common.delete')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => {
          setAsks(null);
          actions.remove();
        }}
        onCancel={() => setAsks(null)}
      />
    </CabinetPage>
  );
}
