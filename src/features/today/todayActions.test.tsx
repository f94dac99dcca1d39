import { expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { useKalvioStore } from '@/store/useKalvioStore';
import { logPrn, markTaken, reschedule, skip, toggleCareEvent, undo } from './todayActions';

vi.mock('expo-router', () => ({ router: {} }));

it.each([
  ['markSlotTaken', () => markTaken('slot')],
  ['undoSlotTaken', () => undo('slot')],
  ['skipSlot', () => skip('slot')],
  ['rescheduleSlot', () => reschedule('slot', '09:00', '2025-03-03')],
  ['logPrnIntake', () => logPrn('course')],
  ['toggleCareEventDone', () => toggleCareEvent('event')],
] as const)('says when the change of %s could not be saved', async (action, press) => {
  syncI18nLocale('en');
  useKalvioStore.setState({ toastMessage: null, [action]: () => Promise.reject(new Error('disk full')) });
  press();
  await vi.waitFor(() =>
    expect(useKalvioStore.getState().toastMessage).toBe('Could not complete the action'),
  );
});
