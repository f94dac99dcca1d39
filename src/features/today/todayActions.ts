import { router } from 'expo-router';
import type { InboxItem } from '@/notifications/types';
import { openScreen } from '@/shell/navigation/openScreen';
import { startSaving } from '@/shell/saving/startSaving';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { RemindRequest } from './todayTypes';

/*
 * What a press on Today starts. Nothing waits for it: the store changes its state at once, and says itself when it
 * refuses. What could not be saved is said as well: the card already shows the intake as taken.
 */

const store = useKalvioStore.getState;

export function markTaken(slotId: string): void {
  startSaving(() => store().markSlotTaken(slotId));
}

export function undo(slotId: string): void {
  startSaving(() => store().undoSlotTaken(slotId));
}

export function skip(slotId: string): void {
  startSaving(() => store().skipSlot(slotId, 'OTHER'));
}

export function reschedule(slotId: string, timeHHmm: string, dateIso: string): void {
  startSaving(() => store().rescheduleSlot(slotId, timeHHmm, dateIso));
}

export function remind(request: RemindRequest): void {
  inBackground(() => store().sendFamilyIntakeReminder(request));
}

export function logPrn(courseId: string): void {
  startSaving(() => store().logPrnIntake(courseId));
}

export function toggleCareEvent(eventId: string): void {
  startSaving(() => store().toggleCareEventDone(eventId));
}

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

export const openIntake = (id: string) => openScreen({ pathname: '/intake/[id]', params: { id } });
export const openCareEvent = (id: string) => openScreen({ pathname: '/care-event/[id]', params: { id } });
export const openMedicine = (id: string) => openScreen({ pathname: '/cabinet/[id]', params: { id } });
export const openNewCourse = () => openScreen('/course/new');
export const openNewCareEvent = () => openScreen('/care-event/new');
export const openScanner = () => openScreen('/scanner');
export const openHistory = () => openScreen('/history');
export const openPrivacy = () => openScreen('/profile/privacy');
export const openSignIn = () => openScreen('/(auth)/welcome');
