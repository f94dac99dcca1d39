import { deductFromCabinetFefo, restoreToCabinetFefo } from '@/domain/cabinet/stock';
import type { ActiveConsumer, CabinetMedicine } from '@/domain/records/cabinet';
import type { PendingEdits } from './pendingEdits';
import { mergeRecords } from './records';

/**
 * Merges the cabinet. A medicine that was changed here stays as it is, with its stock. Any other is the
 * server's, with the units taken out and put back that only this device knows of.
 */
export function mergeCabinet(
  local: readonly CabinetMedicine[],
  server: readonly CabinetMedicine[],
  stockChanges: ReadonlyMap<string, number>,
  edits: PendingEdits,
): CabinetMedicine[] {
  const localById = new Map(local.map((medicine) => [medicine.id, medicine]));
  const withLocalIntakes = server.map((medicine) => {
    const isKnownHere = !edits.isPending('cabinet_medicine', medicine.id);
    return isKnownHere ? changeStock(medicine, stockChanges.get(medicine.id) ?? 0) : medicine;
  });
  const serverById = new Map(server.map((medicine) => [medicine.id, medicine]));
  return mergeRecords(local, withLocalIntakes, 'cabinet_medicine', edits).map((medicine) => {
    const theirs = serverById.get(medicine.id);
    const activeConsumers =
      theirs &&
      mergeActiveConsumers(localById.get(medicine.id)?.activeConsumers, theirs.activeConsumers, edits);
    return activeConsumers ? { ...medicine, activeConsumers } : medicine;
  });
}

/**
 * Merges who draws on a medicine. Each entry is the later one, this device's where both are of one time. Gives
 * nothing when neither side has any.
 */
export function mergeActiveConsumers(
  local: readonly ActiveConsumer[] | undefined,
  server: readonly ActiveConsumer[] | undefined,
  edits: PendingEdits,
): ActiveConsumer[] | null {
  if (!local?.length && !server?.length) return null;
  const isDrawing = ({ courseId }: ActiveConsumer) => courseId && !edits.isCourseStopped(courseId);
  const merged = new Map((server ?? []).filter(isDrawing).map((entry) => [entry.courseId, entry]));
  for (const ours of (local ?? []).filter(isDrawing)) {
    const theirs = merged.get(ours.courseId);
    const isOutdated = theirs && (ours.updatedAtEpochMs ?? 0) < (theirs.updatedAtEpochMs ?? 0);
    if (!isOutdated || edits.isPending('medication', ours.courseId)) merged.set(ours.courseId, ours);
  }
  return [...merged.values()];
}

function changeStock(medicine: CabinetMedicine, units: number): CabinetMedicine {
  if (units < 0) return deductFromCabinetFefo(medicine, -units).updated;
  return restoreToCabinetFefo(medicine, units);
}
