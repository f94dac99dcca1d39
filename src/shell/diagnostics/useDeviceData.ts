import { useTodayIso } from '@/core/useClock';
import { useKalvioStore } from '@/store/useKalvioStore';

/** How much the device holds, archived records included, and how far today's intakes are. */
export function useDeviceData() {
  const snapshot = useKalvioStore((state) => state.snapshot);
  const outbox = useKalvioStore((state) => state.outbox.length);
  const syncStatus = useKalvioStore((state) => state.syncStatus);
  const today = useTodayIso();
  const todaysSlots = snapshot.intakeSlots.filter(({ dateIso }) => dateIso === today);
  return {
    schema: snapshot.schemaVersion,
    members: snapshot.members.length,
    cabinet: snapshot.cabinetMedicines.length,
    courses: snapshot.medications.length,
    activeCourses: snapshot.medications.filter(({ status }) => status === 'ACTIVE').length,
    total: todaysSlots.length,
    taken: todaysSlots.filter(({ status }) => status === 'TAKEN').length,
    isMasked: snapshot.reminderSettings.privacyLockscreenMasked,
    outbox,
    syncStatus,
  };
}

export type DeviceData = ReturnType<typeof useDeviceData>;
