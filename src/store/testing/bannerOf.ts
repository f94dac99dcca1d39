import type { LiveIntakeBannerPayload } from '@/notifications/types';

export function bannerOf(slotId: string): LiveIntakeBannerPayload {
  return {
    slotId,
    medicationName: 'Paracetamol',
    doseLabel: '1 tablet',
    mealLabel: '',
    memberName: 'Anna',
    scheduledTime: '08:00',
    medicationForm: 'TABLET',
  };
}
