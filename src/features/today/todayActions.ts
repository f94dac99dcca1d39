import { type Href, router } from 'expo-router';
import type { InboxItem } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createPressGuard } from './pressGuard';
import type { RemindRequest } from './todayTypes';

/*
 * What a press on Today starts. Nothing waits for it: the store changes its state at once, and says itself when it
 * refuses.
 */

const guard = createPressGuard();

/** Tells where a press begins, by which a double press is known. */
export const notePressPlace = guard.notePlace;

/** Makes a handler that a double press calls once. */
export function once<Args extends unknown[]>(act: (...args: Args) => void): (...args: Args) => void {
  return (...args) => {
    if (guard.accepts()) act(...args);
  };
}

const store = useKalvioStore.getState;

function opener(href: Href) {
  return once(() => router.push(href));
}

export const markTaken = once((slotId: string) => inBackground(() => store().markSlotTaken(slotId)));
export const undo = once((slotId: string) => inBackground(() => store().undoSlotTaken(slotId)));
export const skip = once((slotId: string) => inBackground(() => store().skipSlot(slotId, 'OTHER')));
export const remind = once((request: RemindRequest) =>
  inBackground(() => store().sendFamilyIntakeReminder(request)),
);
export const logPrn = once((courseId: string) => inBackground(() => store().logPrnIntake(courseId)));
export const toggleCareEvent = once((eventId: string) =>
  inBackground(() => store().toggleCareEventDone(eventId)),
);

export function reschedule(slotId: string, timeHHmm: string, dateIso: string): void {
  inBackground(() => store().rescheduleSlot(slotId, timeHHmm, dateIso));
}

export const openIntake = once((id: string) => router.push({ pathname: '/intake/[id]', params: { id } }));
export const openCareEvent = once((id: string) =>
  router.push({ pathname: '/care-event/[id]', params: { id } }),
);
export const openMedicine = once((id: string) => router.push({ pathname: '/cabinet/[id]', params: { id } }));
export const openNewCourse = opener('/course/new');
export const openNewCareEvent = opener('/care-event/new');
export const openScanner = opener('/scanner');
export const openHistory = opener('/history');
export const openPrivacy = opener('/profile/privacy');
export const openSignIn = opener('/(auth)/welcome');

export function synchronise(): void {
  inBackground(() => store().syncNow());
}

export function openInboxItem({ id, actionRoute }: InboxItem): void {
  inBackground(() => store().markNotificationRead(id));
  if (actionRoute) router.push(actionRoute);
}

export function acknowledgeReminder(reminderId: string): void {
  inBackground(() => store().ackFamilyReminderInInbox(reminderId));
}

export function clearInboxLog(): void {
  inBackground(() => store().clearNotificationLog());
}
