import { existsSync } from 'node:fs';
import { afterEach, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { ReminderSound } from '@/domain/records/enumerations';
import {
  BUILT_IN_REMINDER_SOUNDS,
  getReminderSoundSummary,
  getSoundCategoryTabs,
  isBuiltInReminderSound,
  SOUND_CATEGORY_TABS,
} from './sounds';

afterEach(() => void syncI18nLocale('en'));

it('reads labels in the language of the moment', () => {
  syncI18nLocale('en');
  const [pixies] = BUILT_IN_REMINDER_SOUNDS;
  expect([pixies.label, SOUND_CATEGORY_TABS[0].label]).toEqual(['Pixies', 'All']);
  syncI18nLocale('ru');
  expect(pixies.label).not.toBe('Pixies');
  expect(SOUND_CATEGORY_TABS[0].label).toBe(getSoundCategoryTabs('ru')[0].label);
  expect(getSoundCategoryTabs('en')[4].label).toBe('Phone');
});

const unknownSound = 'GONG' as ReminderSound;

it.each([
  ['SILENT', 'x', { label: 'Silent', durationMs: 0 }],
  ['SYSTEM', ' Marimba ', { label: 'Phone · Marimba', durationMs: 2500 }],
  ['SYSTEM', '  ', { label: 'Phone sound library' }],
  ['SYSTEM', 7 as unknown as string, { label: 'Phone sound library' }],
  ['BELL', null, { label: 'AI Synth', durationMs: 2150, categoryLabel: 'Bright' }],
  [unknownSound, null, { label: 'Pixies', durationMs: 2200, categoryLabel: 'Calm' }],
] as const)('sums up %s with the title %j', (sound, title, summary) => {
  expect(getReminderSoundSummary(sound, title, 'en')).toMatchObject(summary);
});

it('knows the melodies of the app by their exact keys, and each has its file', () => {
  expect(['BELL', 'bell', 'SYSTEM', 'SILENT', 'constructor'].map(isBuiltInReminderSound)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
  const files = BUILT_IN_REMINDER_SOUNDS.map(({ fileName }) => fileName);
  expect(files.filter((name) => !existsSync(`assets/sounds/${name}`))).toEqual([]);
});
