import { isOpenSlot } from '@/domain/intakes/openSlot';
import { type Moment, slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resumeWhenDue } from '@/domain/schedule/courseForDate';
import { extractCareEventIdFromAlarm, isCareSlotId } from '@/notifications/slotIdentifiers';
import type { LiveIntakeBannerPayload } from '@/notifications/types';
import type { StoreData } from '../storeState';

/*
 * The live banner asks for one intake at a time. Others that came due meanwhile wait behind it, and none of them
 * asks for what is taken, skipped, moved or gone, on whichever device that happened.
 */

export type Banners = Pick<StoreData, 'liveIntakeBanner' | 'waitingBanners'>;

/** When the intake or care event of an alarm is due: null once nobody waits for it, undefined for an unknown one. */
export function awaitedMomentOf(snapshot: AppSnapshot, slotId: string): Moment | null | undefined {
  if (isCareSlotId(slotId)) {
    const eventId = extractCareEventIdFromAlarm(slotId);
    const event = snapshot.careEvents.find(({ id }) => id === eventId);
    if (!event) return undefined;
    return event.status === 'SCHEDULED' ? { dateIso: event.dateIso, timeHHmm: event.timeIso ?? '' } : null;
  }
  const slot = snapshot.intakeSlots.find(({ id }) => id === slotId);
  if (!slot) return undefined;
  const dateIso = slotDate(slot);
  const course = snapshot.medications.find(({ id }) => id === slot.medicationId);
  const member = snapshot.members.find(({ id }) => id === slot.memberId);
  const isRunning = course && resumeWhenDue(course, dateIso).status === 'ACTIVE' && !member?.isArchived;
  return isRunning && isOpenSlot(slot) ? { dateIso, timeHHmm: slotTime(slot) ?? '' } : null;
}

/** Shows the banner in front of the others. Without one, the next that waits follows. */
export function showingBanner(
  { liveIntakeBanner: shown, waitingBanners, snapshot }: Banners & Pick<StoreData, 'snapshot'>,
  banner: LiveIntakeBannerPayload | null,
): Banners {
  if (!banner) return lineOf(waitingBanners);
  const displaced = shown && awaitedMomentOf(snapshot, shown.slotId) ? [shown] : [];
  return lineOf([
    banner,
    ...[...waitingBanners, ...displaced].filter(({ slotId }) => slotId !== banner.slotId),
  ]);
}

/** Puts the banner at the end of the line, which is in front where there is none. */
export function queueingBanner(banners: Banners, banner: LiveIntakeBannerPayload): Banners {
  const line = listOf(banners);
  return lineOf(line.some(({ slotId }) => slotId === banner.slotId) ? line : [...line, banner]);
}

/** Keeps those that are wanted, in their order. Gives null when all are. */
export function keepingBanners(banners: Banners, isWanted: (slotId: string) => boolean): Banners | null {
  const line = listOf(banners);
  const kept = line.filter(({ slotId }) => isWanted(slotId));
  return kept.length === line.length ? null : lineOf(kept);
}

/** Tells whether a change of the family leaves a banner true. An alarm may ring for an intake not planned yet. */
export function isStillDue(slotId: string, before: AppSnapshot, after: AppSnapshot): boolean {
  const [was, is] = [awaitedMomentOf(before, slotId), awaitedMomentOf(after, slotId)];
  if (is === null) return false;
  return was === undefined || (was?.dateIso === is?.dateIso && was?.timeHHmm === is?.timeHHmm);
}

function listOf({ liveIntakeBanner, waitingBanners }: Banners): LiveIntakeBannerPayload[] {
  return liveIntakeBanner ? [liveIntakeBanner, ...waitingBanners] : waitingBanners;
}

function lineOf([first, ...waitingBanners]: LiveIntakeBannerPayload[]): Banners {
  return { liveIntakeBanner: first ?? null, waitingBanners };
}
