import { isOpenSlot } from '@/domain/intakes/openSlot';
import { type Moment, slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resumeWhenDue } from '@/domain/schedule/courseForDate';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { doseLabelOf } from '@/notifications/reminderTexts';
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

/** Somebody may have changed the medicine's dose since its alarm was planned, also while the banner stands. */
export function withPresentDose(
  { intakeSlots, medications, language }: AppSnapshot,
  banner: LiveIntakeBannerPayload,
): LiveIntakeBannerPayload {
  const slot = intakeSlots.find(({ id }) => id === banner.slotId);
  const course = slot && medications.find(({ id }) => id === slot.medicationId);
  if (!course) return banner;
  const doseLabel = doseLabelOf(course, () => resolveSlotDoseAmount(course, slot), language);
  return { ...banner, medicationName: course.name, doseLabel };
}

/** Shows the banner in front of the others. Without one, the next that waits follows. */
export function showingBanner(
  { liveIntakeBanner: shown, waitingBanners, snapshot }: Banners & Pick<StoreData, 'snapshot'>,
  banner: LiveIntakeBannerPayload | null,
): Banners {
  if (!banner) return lineOf(waitingBanners);
  const displaced = shown && awaitedMomentOf(snapshot, shown.slotId) ? [shown] : [];
  const others = [...waitingBanners, ...displaced].filter(({ slotId }) => slotId !== banner.slotId);
  return lineOf(withLatestDoses([banner, ...others], snapshot));
}

/** Puts the banner at the end of the line, which is in front where there is none. */
export function queueingBanner(
  { snapshot, ...banners }: Banners & Pick<StoreData, 'snapshot'>,
  banner: LiveIntakeBannerPayload,
): Banners {
  const line = listOf(banners);
  const isWaiting = line.some(({ slotId }) => slotId === banner.slotId);
  return lineOf(withLatestDoses(isWaiting ? line : [...line, banner], snapshot));
}

/** Of one medicine only the latest dose asks: who answers in the evening would take those of the whole day at once. */
function withLatestDoses(
  line: LiveIntakeBannerPayload[],
  { intakeSlots }: AppSnapshot,
): LiveIntakeBannerPayload[] {
  const asked = intakeSlots.filter(({ id }) => line.some(({ slotId }) => slotId === id));
  return line.filter(({ slotId }) => !hasLaterDose(slotId, asked));
}

/** Tells whether another dose of the medicine has come due since the one that a banner asks for. */
export function isOvertaken({ intakeSlots }: AppSnapshot, slotId: string, now: Moment): boolean {
  const isDue = (slot: IntakeSlot) =>
    slotTime(slot) !== null && sortableMoment(slot) <= `${now.dateIso} ${now.timeHHmm}`;
  return hasLaterDose(
    slotId,
    intakeSlots.filter((slot) => slot.id === slotId || isDue(slot)),
  );
}

function hasLaterDose(slotId: string, slots: readonly IntakeSlot[]): boolean {
  const dose = slots.find(({ id }) => id === slotId);
  return (
    dose !== undefined &&
    slots.some(
      (slot) => slot.medicationId === dose.medicationId && sortableMoment(slot) > sortableMoment(dose),
    )
  );
}

function sortableMoment(slot: IntakeSlot): string {
  return `${slotDate(slot)} ${slotTime(slot)}`;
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

/** One person's doses follow each other: who marks his own by habit must not go through another's between them. */
function lineOf([first, ...others]: LiveIntakeBannerPayload[]): Banners {
  const isOfSame = ({ memberName }: LiveIntakeBannerPayload) => memberName === first?.memberName;
  const waitingBanners = [...others.filter(isOfSame), ...others.filter((banner) => !isOfSame(banner))];
  return { liveIntakeBanner: first ?? null, waitingBanners };
}
