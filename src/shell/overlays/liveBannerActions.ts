import type { ImperativeRouter } from 'expo-router';
import { tCore } from '@/core/texts';
import { extractCareEventIdFromAlarm, isCareSlotId } from '@/notifications/slotIdentifiers';
import { TEST_SLOT_ID } from '@/notifications/targets';
import { inBackground } from '@/store/inBackground';
import { answerCareEvent } from '../intakes/careEventAnswer';
import { startSaving } from '../saving/startSaving';
import type { ShellServices } from '../shellServices';

/**
 * What the buttons of the live intake banner do. Each silences the reminder and takes the banner away first, so
 * that the next one may come. A test banner changes no data, and one of a care event answers for that.
 */
export function createLiveBannerActions(
  { getState, notifications }: ShellServices,
  router: Pick<ImperativeRouter, 'push'>,
) {
  /** Gives what the banner stood for. */
  function answer(slotId: string) {
    const isTest = getState().liveIntakeBanner?.isTest === true || slotId === TEST_SLOT_ID;
    const careEventId = isCareSlotId(slotId) ? extractCareEventIdFromAlarm(slotId) : null;
    notifications.stopSoundPreview();
    getState().setLiveIntakeBanner(null);
    if (slotId && !isTest) {
      const details = careEventId ? { medicationId: careEventId } : undefined;
      inBackground(() => notifications.dismissSlotNotifications(slotId, details));
    }
    return { isTest, careEventId };
  }

  const save = (task: () => Promise<unknown>) => startSaving(task, getState().showToast);

  const answerEvent = (pressed: Omit<Parameters<typeof answerCareEvent>[1], 'timestampMs'>) =>
    save(() => answerCareEvent(getState(), { ...pressed, timestampMs: Date.now() }));

  return {
    take(slotId: string): void {
      const { isTest, careEventId } = answer(slotId);
      if (isTest) getState().showToast(tCore('shell.testMarkedTaken', { ns: 'ui' }));
      else if (careEventId) answerEvent({ slotId, action: 'TAKE' });
      else save(() => getState().markSlotTaken(slotId));
    },

    snooze(slotId: string, newTimeHHmm: string, _minutes: number, newDateIso: string): void {
      const { isTest, careEventId } = answer(slotId);
      if (isTest) {
        getState().showToast(tCore('shell.testSnoozed', { ns: 'ui', time: newTimeHHmm }));
      } else if (careEventId) {
        answerEvent({ slotId, action: 'SNOOZE', newTimeHHmm, newDateIso });
      } else {
        save(() => getState().rescheduleSlot(slotId, newTimeHHmm, newDateIso));
      }
    },

    openDetails(slotId: string): void {
      const { isTest, careEventId } = answer(slotId);
      if (isTest || !slotId) return;
      if (careEventId) router.push({ pathname: '/care-event/[id]', params: { id: careEventId } });
      else router.push({ pathname: '/intake/[id]', params: { id: slotId } });
    },

    dismiss(): void {
      answer(getState().liveIntakeBanner?.slotId ?? '');
    },
  };
}
