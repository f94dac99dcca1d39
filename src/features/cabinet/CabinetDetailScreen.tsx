import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { NotFound } from '@/shell/navigation/NotFound';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CabinetPage, leaveForCabinet } from './CabinetPage';
import { MedicinePage } from './detail/MedicinePage';
import { useLeaveForCabinet } from './useLeaveForCabinet';
import { type MedicineView, useMedicine } from './useMedicine';

/** The page of one medicine of the cabinet. */
export function CabinetDetailScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const stored = useMedicine(id);
  // The medicine is gone at once, the screen only when that is saved: until then it goes on showing the medicine.
  const [deleted, setDeleted] = useState<MedicineView | null>(null);
  const leave = useLeaveForCabinet();
  const view = stored ?? deleted;
  if (!view) return <MedicineNotFound />;

  const deleteMedicine = async () => {
    const { medicine } = view;
    const { deleteCabinetMedicine } = useKalvioStore.getState();
    setDeleted(view);
    try {
      await deleteCabinetMedicine(medicine.id);
    } catch (error) {
      setDeleted(null);
      throw error;
    }
    const isRefused = useKalvioStore.getState().snapshot.cabinetMedicines.includes(medicine);
    if (!isRefused) leave();
  };
  return <MedicinePage key={view.medicine.id} view={view} onDelete={deleteMedicine} />;
}

function MedicineNotFound() {
  const { t } = useAppTranslation('cabinet');
  return (
    <CabinetPage title={t('detail.title')}>
      <NotFound
        icon="nav-medications"
        title={t('detail.notFound.title')}
        description={t('detail.notFound.description')}
        actionLabel={t('common.back')}
        onBack={leaveForCabinet}
      />
    </CabinetPage>
  );
}
