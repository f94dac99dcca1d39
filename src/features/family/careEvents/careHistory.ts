import type { CareEvent } from '@/domain/records/care';
import { compareDates } from '../compareDates';

/** Gives every time that this kind of care was done for the member, newest first. */
export function careHistory({ memberId, type }: CareEvent, events: readonly CareEvent[]): CareEvent[] {
  return events
    .filter((event) => event.memberId === memberId && event.type === type && event.status === 'DONE')
    .sort((a, b) => compareDates(b, a));
}
