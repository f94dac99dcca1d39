import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { hasAnyVisibleScheduleForViewer } from '@/domain/members/access';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { prepareReport } from '../prepareReport';
import { ALL_SECTIONS, type ReportSections } from '../reportModel';

export const PERIODS = [7, 30, 90] as const;
export type PeriodDays = (typeof PERIODS)[number];

/** What the screen asks for, and the report that comes of it. */
export function useDoctorReport() {
  const params = useRouteParams<'memberId'>();
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const intakeSlots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const cabinetMedicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const weightRecords = useKalvioStore((state) => state.snapshot.weightRecords);
  const { viewer } = useViewer();
  const { locale } = useAppTranslation();
  const untilIso = useTodayIso();

  const patients = members.filter((member) => hasAnyVisibleScheduleForViewer(viewer, member, medications));
  const [chosenId, choosePatient] = useState(params.memberId || patients[0]?.id || 'member_self');
  const [days, chooseDays] = useState<PeriodDays>(30);
  const [sections, setSections] = useState<ReportSections>(ALL_SECTIONS);
  const patient = patients.find(({ id }) => id === chosenId) ?? patients[0];
  return {
    patients,
    chosenId,
    choosePatient,
    days,
    chooseDays,
    sections,
    toggleSection: (name: keyof ReportSections) => setSections({ ...sections, [name]: !sections[name] }),
    untilIso,
    /** Null while there is nobody to report on. */
    report: patient
      ? prepareReport(
          { medications, intakeSlots, cabinetMedicines, careEvents, weightRecords },
          { patient, viewer, untilIso, days, locale },
        )
      : null,
  };
}

export type DoctorReport = ReturnType<typeof useDoctorReport>;
