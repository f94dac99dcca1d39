import aurora from '../../../../assets/sounds/kalvio_aurora.wav';
import bell from '../../../../assets/sounds/kalvio_bell.wav';
import birds from '../../../../assets/sounds/kalvio_birds.wav';
import gentleTone from '../../../../assets/sounds/kalvio_gentle_tone.wav';
import kalimba from '../../../../assets/sounds/kalvio_kalimba.wav';
import musicBox from '../../../../assets/sounds/kalvio_music_box.wav';
import softChime from '../../../../assets/sounds/kalvio_soft_chime.wav';
import warmRhodes from '../../../../assets/sounds/kalvio_warm_rhodes.wav';
import waterDrop from '../../../../assets/sounds/kalvio_water_drop.wav';
import zenBowl from '../../../../assets/sounds/kalvio_zen_bowl.wav';

const FILES = new Map([
  ['SOFT_CHIME', softChime],
  ['GENTLE_TONE', gentleTone],
  ['KALIMBA', kalimba],
  ['WARM_RHODES', warmRhodes],
  ['BIRDS', birds],
  ['WATER_DROP', waterDrop],
  ['AURORA', aurora],
  ['ZEN_BOWL', zenBowl],
  ['BELL', bell],
  ['MUSIC_BOX', musicBox],
]);

export const MELODY_KEYS = [...FILES.keys()];

let player: HTMLAudioElement | undefined;

/** At an alarm Safari plays only with an element that was loaded in a press: so the user's first one loads ours. */
export function readyPlayer(): void {
  const load = () => {
    player ??= new Audio();
    if (player.paused) player.load();
  };
  // Whoever uses only the keyboard may never click.
  for (const press of ['click', 'keydown']) addEventListener(press, load, { capture: true, once: true });
}

/**
 * Plays a melody once; a page has no sounds of the phone, so the first melody stands in for them. One that has not begun
 * `withinMs` is given up: a tab that was never heard gets no sound while it lies in the background, and would begin when
 * the user comes back to it.
 */
export async function playMelody(soundKey: string, withinMs?: number): Promise<boolean> {
  stopMelody();
  if (soundKey === 'SILENT') return false;
  player ??= new Audio();
  const audio = player;
  audio.src = FILES.get(soundKey) ?? softChime;
  const patience = withinMs === undefined ? undefined : setTimeout(() => audio.pause(), withinMs);
  try {
    await audio.play();
    return true;
  } catch {
    // Browsers keep a page silent until the user has touched it.
    return false;
  } finally {
    clearTimeout(patience);
  }
}

export function stopMelody(): void {
  player?.pause();
}
