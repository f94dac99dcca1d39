import { canViewerEditCabinetMedicine, canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { type CabinetFamily, factsOf, type MedicineFacts } from './medicineFacts';
import { useCabinetFamily } from './useCabinetFamily';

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
  const { medicines, family, nameMode, viewer, today, safety } = useCabinetFamily();
  const medicine = medicines.find((other) => other.id === id);
  if (!medicine || !canViewerSeeCabinetMedicine(viewer, medicine)) return null;
  return {
    ...factsOf(medicine, family, today),
    today,
    family,
    viewer,
    nameMode,
    mayEdit: canViewerEditCabinetMedicine(viewer, medicine, family.familySettings),
    alerts: safety.alertsByCabinetId[medicine.id] ?? [],
  };
}
