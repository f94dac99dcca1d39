import { formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import type { Course } from '@/domain/records/course';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Adds to what is said of a saved edit that the change planned before it is gone, if it is. */
export function withPlanTakenBack(saved: string, before: Course, lng: LocaleCode): string {
  const { medications } = useKalvioStore.getState().snapshot;
  const planned = before.pendingUpdate?.effectiveDateIso;
  const stillPlanned = medications.find(({ id }) => id === before.id)?.pendingUpdate?.effectiveDateIso;
  if (!planned || planned === stillPlanned) return saved;
  const date = formatShortDateLocalized(planned, lng);
  return `${saved}. ${tCore('courseDetail.toasts.plannedTakenBack', { ns: 'cabinet', lng, date })}`;
}
