import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { evaluateCabinetClinicalSafety } from '@/domain/safety/evaluation';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';

/** Gives the family's medicines, all that they are judged by, and what the safety check finds about them. */
export function useCabinetFamily() {
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const nameMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const { viewer } = useViewer();
  const { locale } = useAppTranslation();
  const today = useTodayIso();
  const safety = evaluateCabinetClinicalSafety(medications, medicines, members, viewer, locale);
  return { medicines, family: { members, medications, familySettings }, nameMode, viewer, today, safety };
}
