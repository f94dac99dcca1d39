import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { canViewerEditCabinetMedicine, canViewerSeeCabinetMedicine } from '@/domain/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { evaluateCabinetClinicalSafety } from '@/domain/safety/evaluation';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { factsOf } from './medicineFacts';

/** Gives the family's medicines as this device's user may see them, archived ones included. */
export function useCabinet() {
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const nameMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const { viewer } = useViewer();
  const { locale } = useAppTranslation();
  const today = useTodayIso();
  return {
    facts: medicines
      .filter((medicine) => canViewerSeeCabinetMedicine(viewer, medicine))
      .map((medicine) => factsOf(medicine, { members, medications, familySettings }, today)),
    safety: evaluateCabinetClinicalSafety(medications, medicines, members, viewer, locale),
    members,
    nameMode,
    mayAdd: canViewerEditCabinetMedicine(viewer, null, familySettings),
    mayEdit: (medicine: CabinetMedicine) => canViewerEditCabinetMedicine(viewer, medicine, familySettings),
  };
}
