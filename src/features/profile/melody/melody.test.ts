import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BUILT_IN_SOUND_KEYS } from '@/notifications/sounds';
import type { AlarmCapabilities } from '@/notifications/types';
import { createTestStore } from '@/store/testing/createTestStore';
import { aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { createMelodyActions } from './melodyActions';
import { createSoundPreview } from './soundPreview';

const phone = { supportsSystemSoundPicker: true, supportedBuiltInSounds: [...BUILT_IN_SOUND_KEYS] };
const CRYSTAL = { uri: 'content://sounds/7', title: 'Crystal' };

/** A screen with what it has played so far, and what it shows as playing. */
async function openScreen(capabilities: Partial<AlarmCapabilities> = {}) {
  const played: (string | null)[] = [];
  const shown: { token: string | null } = { token: null };
  const player = {
    previewSound: async (sound: string, uri?: string | null) => {
      played.push(uri ?? sound);
      return true;
    },
    stopSoundPreview: () => void played.push(null),
  };
  const preview = createSoundPreview(player, (token) => {
    shown.token = token;
  });
  const close = preview.open();
  const { store } = await createTestStore(aSnapshot());
  const actions = createMelodyActions(
    { getState: store.getState, notifications: { pickSystemSound: async () => CRYSTAL }, preview },
    { ...phone, ...capabilities },
  );
  const audible = () => played.at(-1) ?? null;
  return {
    actions,
    preview,
    close,
    shown,
    audible,
    settings: () => store.getState().snapshot.reminderSettings,
  };
}

it('plays one sound at a time, and a second press stops it', async () => {
  const { actions, shown, audible } = await openScreen();
  await actions.handleTogglePlaySound('BELL');
  await actions.handleTogglePlaySound('BIRDS');
  expect([audible(), shown.token]).toEqual(['BIRDS', 'BIRDS']);
  await actions.handleTogglePlaySound('BIRDS');
  expect([audible(), shown.token]).toEqual([null, null]);
});

it('a chosen sound is saved and played, and one that plays already stops', async () => {
  const { actions, audible, settings } = await openScreen();
  await actions.handleSelectSound('BELL', true);
  expect([settings().sound, audible()]).toEqual(['BELL', 'BELL']);
  await actions.handleSelectSound('BELL', true);
  expect(audible()).toBeNull();
  await actions.handlePickSystemSound();
  expect(settings()).toMatchObject({
    sound: 'SYSTEM',
    systemSoundUri: CRYSTAL.uri,
    systemSoundTitle: 'Crystal',
  });
  expect(audible()).toBe(CRYSTAL.uri);
  await actions.handleSelectSound('SILENT');
  expect([settings().sound, audible()]).toEqual(['SILENT', null]);
});

it('nothing plays once the user has gone on, though the choice is saved', async () => {
  const { actions, close, audible, settings } = await openScreen();
  const first = actions.handleSelectSound('BELL', true);
  const second = actions.handleSelectSound('SILENT');
  await Promise.all([first, second]);
  expect([settings().sound, audible()]).toEqual(['SILENT', null]);

  const last = actions.handleSelectSound('BIRDS', true);
  close();
  await last;
  expect([settings().sound, audible()]).toEqual(['BIRDS', null]);
});

it('a melody that the device lacks is not chosen', async () => {
  const { actions, settings } = await openScreen({ supportedBuiltInSounds: ['SOFT_CHIME'] });
  await actions.handleSelectSound('AURORA', true);
  expect(settings().sound).toBe('SOFT_CHIME');
});

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

it('shows a sound as playing for a little longer than it lasts, and never longer than its own time', async () => {
  const shown: (string | null)[] = [];
  const player = { previewSound: async () => true, stopSoundPreview() {} };
  const preview = createSoundPreview(player, (token) => void shown.push(token));
  preview.open();
  await preview.toggle('ZEN_BOWL', null, 1950);
  vi.advanceTimersByTime(2000);
  await preview.toggle('SOFT_CHIME', null, 2200);
  vi.advanceTimersByTime(2499);
  expect(shown.at(-1)).toBe('SOFT_CHIME');
  vi.advanceTimersByTime(1);
  expect(shown.at(-1)).toBeNull();
});
