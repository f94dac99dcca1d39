import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { canViewerEditCabinetMedicine, canViewerSeeCabinetMedicine } from '@/domain/access';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { evaluateCabinetClinicalSafety } from '@/domain/safety/evaluation';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { type CabinetFamily, factsOf, type MedicineFacts } from './medicineFacts';

export interface MedicineView extends MedicineFacts {
  today: string;
  family: CabinetFamily;
  viewer: FamilyMember | undefined;
  nameMode: MemberNameDisplayMode;
  mayEdit: boolean;
  /** What the safety check has found about it. */
  alerts: readonly ClinicalAlert[];
}

/** Finds a medicine with all that its page shows. Null for one that is gone, or that is another member's secret. */
export function useMedicine(id: string | undefined): MedicineView | null {
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const nameMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const { viewer } = useViewer();
  const { locale } = useAppTranslation();
  const today = useTodayIso();
  const safety = evaluateCabinetClinicalSafety(medications, medicines, members, viewer, locale);
  const medicine = medicines.find((other) => other.id === id);
  if (!medicine || !canViewerSeeCabinetMedicine(viewer, medicine)) return null;
  const family = { members, medications, familySettings };
  return {
    ...factsOf(medicine, family, today),
    today,
    family,
    viewer,
    nameMode,
    mayEdit: canViewerEditCabinetMedicine(viewer, medicine, familySettings),
    alerts: safety.alertsByCabinetId[medicine.id] ?? [],
  };
}
