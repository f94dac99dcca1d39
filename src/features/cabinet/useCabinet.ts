import { canViewerEditCabinetMedicine, canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { factsOf } from './medicineFacts';
import { useCabinetFamily } from './useCabinetFamily';

/** Gives the family's medicines as this device's user may see them, archived ones included. */
export function useCabinet() {
  const { medicines, family, nameMode, viewer, today, safety } = useCabinetFamily();
  const { members, familySettings } = family;
  return {
    facts: medicines
      .filter((medicine) => canViewerSeeCabinetMedicine(viewer, medicine))
      .map((medicine) => factsOf(medicine, family, today)),
    safety,
    members,
    nameMode,
    mayAdd: canViewerEditCabinetMedicine(viewer, null, familySettings),
    mayEdit: (medicine: CabinetMedicine) => canViewerEditCabinetMedicine(viewer, medicine, familySettings),
  };
}
