import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { BUILT_IN_SOUND_KEYS } from '@/notifications/sounds';
import type { SystemSound } from '@/platform/nativeModules/types';
import { PhoneSounds } from './PhoneSounds';
import type { Melody } from './useMelodyPicker';

beforeEach(() => void syncI18nLocale('en'));

const sounds = (count: number): SystemSound[] =>
  Array.from({ length: count }, (_, index) => ({ uri: `content://${index}`, title: `Tune ${index}` }));

function show(phoneSounds: SystemSound[] | null, settings: Partial<ReminderSettings> = {}, hasPicker = true) {
  const melody: Melody = {
    settings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
    capabilities: {
      canScheduleExactAlarms: true,
      canUseFullScreenIntent: true,
      sdkInt: 34,
      supportsSystemSoundPicker: hasPicker,
      supportedBuiltInSounds: [...BUILT_IN_SOUND_KEYS],
    },
    phoneSounds,
    isPlaying: () => false,
    isOpen: true,
    handleToggleSoundSpoiler: vi.fn(),
    act: vi.fn(),
  };
  render(<PhoneSounds melody={melody} />);
}

const choices = () => screen.queryAllByRole('radio').map((radio) => radio.textContent);

it('a long library can be searched, a short one is seen at a glance', () => {
  show(sounds(8));
  expect(screen.queryByRole('textbox')).toBeNull();
  expect(choices()).toHaveLength(9);
});

it('the search leaves what contains it, and blanks are no search', () => {
  show(sounds(12));
  const search = screen.getByRole('textbox');
  fireEvent.change(search, { target: { value: '  ' } });
  expect(choices()).toHaveLength(13);
  fireEvent.change(search, { target: { value: ' TUNE 1' } });
  expect(choices()).toEqual(['Tune 1', 'Tune 10', 'Tune 11']);
  fireEvent.change(search, { target: { value: 'bell' } });
  screen.getByText(/No melodies match your search/);
});

it.each<[string, Partial<ReminderSettings>, string | undefined]>([
  ['a melody', {}, undefined],
  ["the phone's default sound", { sound: 'SYSTEM' }, 'Phone defaultCurrent system notification sound'],
  ['a sound of the phone', { sound: 'SYSTEM', systemSoundUri: 'content://1' }, 'Tune 1'],
])('marks what is chosen: %s', (_, settings, expected) => {
  show(sounds(3), settings);
  expect(screen.queryByRole('radio', { checked: true })?.textContent).toBe(expected);
});

it('says that the library is being loaded, and that this device has none', () => {
  show(null);
  screen.getByText('Loading system phone melodies…');
  show([], {}, false);
  screen.getByRole('button', { name: 'Use system sound' });
});
