import { canViewerMarkSlot } from '@/domain/members/access';
import type { CareEvent } from '@/domain/records/care';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';

export interface CareEventView {
  event: CareEvent;
  /** Either may have left the family. */
  member: FamilyMember | undefined;
  responsible: FamilyMember | undefined;
  /** Who may act for the member may, and who sees to the event. */
  mayAct: boolean;
}

/** Finds an event with those whom it concerns. Null for one that is gone, or never was. */
export function useCareEvent(id: string | undefined): CareEventView | null {
  const event = useKalvioStore(({ snapshot }) => snapshot.careEvents.find((other) => other.id === id));
  const { viewer, memberOf } = useViewer();
  if (!event) return null;
  const member = memberOf(event.memberId);
  return {
    event,
    member,
    responsible: memberOf(event.responsibleId),
    mayAct: canViewerMarkSlot(viewer, member) || viewer?.id === event.responsibleId,
  };
}
