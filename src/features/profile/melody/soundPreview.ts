import type { ReminderSound } from '@/domain/records/enumerations';
import type { NotificationAdapter } from '@/notifications/types';

/** The device does not say when a sound has ended. This much after its length it surely has. */
const AFTERWARDS_MS = 300;
const SHORTEST_MS = 2200;

/** Names what is being played: a melody by its key, a sound of the phone by its address too. */
export function makePlayToken(sound: ReminderSound, uri: string | null): string {
  return sound === 'SYSTEM' ? `SYSTEM:${uri ?? ''}` : sound;
}

type Player = Pick<NotificationAdapter, 'previewSound' | 'stopSoundPreview'>;

/**
 * Plays one sound at a time while its screen is open, and reports what plays: its token, or null.
 *
 * A choice is saved before it is played. Meanwhile the user may have gone on, to another sound or another screen:
 * `takeTurn` gives a function that tells afterwards whether nothing of that has happened.
 */
export function createSoundPreview(player: Player, onChange: (token: string | null) => void) {
  let isOpen = false;
  let turn = 0;
  let playing: { token: string } | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function show(next: typeof playing): void {
    clearTimeout(timer);
    playing = next;
    onChange(next?.token ?? null);
  }

  function stopActivePreview(): void {
    turn++;
    player.stopSoundPreview();
    show(null);
  }

  return {
    /** Answers the function that closes it again. */
    open(): () => void {
      isOpen = true;
      return () => {
        isOpen = false;
        stopActivePreview();
      };
    },

    stopActivePreview,

    takeTurn(): () => boolean {
      const own = ++turn;
      return () => isOpen && own === turn;
    },

    /** Plays the sound, or stops it when it is the one that plays. */
    async toggle(sound: ReminderSound, uri: string | null, durationMs: number): Promise<void> {
      if (!isOpen || sound === 'SILENT') return;
      const token = makePlayToken(sound, uri);
      const isPlaying = playing?.token === token;
      stopActivePreview();
      if (isPlaying) return;
      const started = { token };
      show(started);
      await player.previewSound(sound, uri);
      // Stopped or replaced while it began.
      if (playing !== started) return;
      timer = setTimeout(() => show(null), Math.max(SHORTEST_MS, durationMs + AFTERWARDS_MS));
    },
  };
}

export type SoundPreview = ReturnType<typeof createSoundPreview>;
