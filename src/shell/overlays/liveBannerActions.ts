import type { ImperativeRouter } from 'expo-router';
import { tCore } from '@/core/texts';
import { TEST_SLOT_ID } from '@/notifications/targets';
import { inBackground } from '@/store/inBackground';
import type { ShellServices } from '../shellServices';

/**
 * What the buttons of the live intake banner do. Each silences the reminder and takes the banner away first, so
 * that the next one may come. A test banner changes no data.
 */
export function createLiveBannerActions(
  { getState, notifications }: ShellServices,
  router: Pick<ImperativeRouter, 'push'>,
) {
  /** Gives the store's state while the banner is answered, and whether it is a test. */
  function answer(slotId: string) {
    const isTest = getState().liveIntakeBanner?.isTest === true || slotId === TEST_SLOT_ID;
    notifications.stopSoundPreview();
    getState().setLiveIntakeBanner(null);
    if (slotId && !isTest) inBackground(() => notifications.dismissSlotNotifications(slotId));
    return { isTest };
  }

  return {
    take(slotId: string): void {
      if (answer(slotId).isTest) getState().showToast(tCore('shell.testMarkedTaken', { ns: 'ui' }));
      else inBackground(() => getState().markSlotTaken(slotId));
    },

    snooze(slotId: string, newTime: string, _minutes: number, newDateIso: string): void {
      if (answer(slotId).isTest) {
        getState().showToast(tCore('shell.testSnoozed', { ns: 'ui', time: newTime }));
      } else {
        inBackground(() => getState().rescheduleSlot(slotId, newTime, newDateIso));
      }
    },

    openDetails(slotId: string): void {
      if (!answer(slotId).isTest && slotId) router.push({ pathname: '/intake/[id]', params: { id: slotId } });
    },

    dismiss(): void {
      answer(getState().liveIntakeBanner?.slotId ?? '');
    },
  };
}
