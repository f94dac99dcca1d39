/*
 * Checks which intake buildPreviewAlarm picks, what it fills in from samples, and which settings
 * it obeys. The clock is passed in, so day and time are the same in each run.
 */
import { expect, it } from 'vitest';
import { localDateTimeToEpochMs } from '@/core/dates';
import { DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { buildPreviewAlarm } from './previewAlarm';

const now = localDateTimeToEpochMs(FIRST_DAY, '09:41');
/**
 * Masking has to be off here, or title and body would not name the medication.
 */
const full = { ...DEFAULT_REMINDER_SETTINGS, privacyLockscreenMasked: false };
const taken = aSlot({ status: 'TAKEN' });
const open = aSlot({ scheduledTimeIso: '20:00', actualDoseAmount: 1.5 });
const course = aCourse({ mealRelation: 'AFTER_MEAL' });

// The taken intake stands first in the list and must be passed over. With the course gone, time
// and member still come from the slot while name, dose and meal are samples. With nothing open,
// the time is that of the clock, 09:41.
it.each([
  [
    'the first open intake of today',
    { medications: [course], intakeSlots: [taken, open] },
    ['Paracetamol · 20:00', '1.5 tab. · After meal · Anna'],
  ],
  [
    'an intake whose course is gone',
    { intakeSlots: [open] },
    ['Vitamin D3 2000 IU (oil drops) · 20:00', '1 cap. · With meal · Anna'],
  ],
  [
    'samples',
    { medications: [course], intakeSlots: [taken] },
    ['Vitamin D3 2000 IU (oil drops) · 09:41', '1 cap. · With meal · Viza'],
  ],
])('the test reminds of %s', (_, records, texts) => {
  const alarm = buildPreviewAlarm(aSnapshot({ ...records, reminderSettings: full }), 'en', now);
  expect([alarm.title, alarm.body]).toEqual(texts);
});

it('the test keeps to the settings, but not to the quiet hours', () => {
  // The quiet hours run from hour 0 to hour 23 and so include 09:41, yet isSilent has to stay
  // false.
  const settings = { ...DEFAULT_REMINDER_SETTINGS, quietStartHour: 0, quietEndHour: 23 };
  const family = { medications: [course], intakeSlots: [open] };
  const masked = buildPreviewAlarm(aSnapshot({ ...family, reminderSettings: settings }), 'en', now);
  expect(masked).toMatchObject({ slotId: 'test_preview_slot', isSilent: false, sound: 'SOFT_CHIME' });
  expect(`${masked.title} ${masked.body}`).not.toContain('Paracetamol');
  // Only the sound SILENT makes the test silent.
  const silent = aSnapshot({ ...family, reminderSettings: { ...settings, sound: 'SILENT' } });
  expect(buildPreviewAlarm(silent, 'en', now).isSilent).toBe(true);
});
