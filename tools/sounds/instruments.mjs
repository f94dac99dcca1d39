// Instruments: each adds one note to a track of samples between -1 and 1.
export const SAMPLE_RATE = 22050;

/** Partials above this would fold back as false tones. */
const HIGHEST = SAMPLE_RATE * 0.45;

const SEMITONES = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
/** The frequency of a note by its name, such as "F#5". */
export function hz(name) {
  const [, letter, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(name);
  return 440 * 2 ** ((SEMITONES[letter] + (sharp ? 1 : 0) - 9) / 12 + Number(octave) - 4);
}

/** Noise that is the same in every build. */
export function noiseSource(seed) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let x = Math.imul(state ^ (state >>> 15), 1 | state);
    x = (x + Math.imul(x ^ (x >>> 7), 61 | x)) ^ x;
    return ((x ^ (x >>> 14)) >>> 0) / 2 ** 31 - 1;
  };
}

const indexOf = (seconds) => Math.round(seconds * SAMPLE_RATE);

/**
 * A struck or plucked body: partials as [multiple of the frequency, loudness, seconds to die away].
 * `bend` gives the pitch as a factor over the time since the stroke.
 */
export function strike(track, at, frequency, { partials, level = 1, attack = 0.003, bend }) {
  const start = indexOf(at);
  for (const [ratio, gain, decay] of partials) {
    if (frequency * ratio > HIGHEST) continue;
    const length = Math.min(track.length - start, indexOf(decay * 1.6 + attack));
    let phase = 0;
    for (let i = 0; i < length; i++) {
      const t = i / SAMPLE_RATE;
      phase += (2 * Math.PI * frequency * ratio * (bend ? bend(t) : 1)) / SAMPLE_RATE;
      // 60 dB down after `decay`, and eased to nothing at the end of the part that is computed.
      const ending = Math.min(1, (length - i) / 200);
      track[start + i] +=
        level * gain * Math.min(1, t / attack) * Math.exp((-6.9 * t) / decay) * ending * Math.sin(phase);
    }
  }
}

/** A short burst of noise around a frequency: the knock of a mallet, the click of a cogwheel. */
export function knock(track, at, frequency, { level = 1, length = 0.02, width = 0.5, seed = 1 }) {
  const noise = noiseSource(seed);
  const start = indexOf(at);
  const samples = Math.min(track.length - start, indexOf(length * 3));
  const pull = 2 * Math.sin((Math.PI * frequency) / SAMPLE_RATE);
  let low = 0;
  let band = 0;
  for (let i = 0; i < samples; i++) {
    low += pull * band;
    band += pull * (noise() - low - width * band);
    track[start + i] += level * band * Math.min(1, i / 8) * Math.exp((-3 * i) / indexOf(length));
  }
}

/** Seconds until a string has lost 60 dB. */
const RINGING = 4;

/** A gut string: noise that runs round a loop of the string's length and loses its edge on every turn. */
export function string(track, at, frequency, { level = 1, softness = 0.5, seed = 1 }) {
  const noise = noiseSource(seed);
  const start = indexOf(at);
  // Short strings turn more often and would go dull at once if each turn took as much treble.
  const dullness = 0.5 * Math.min(1, 200 / frequency);
  const period = SAMPLE_RATE / frequency - dullness;
  const size = Math.floor(period);
  const loop = new Float32Array(size + 1);
  let smooth = 0;
  for (let i = 0; i < loop.length; i++) {
    smooth += (1 - softness) * (noise() - smooth);
    loop[i] = smooth;
  }
  // Plucked near a third of its length, the string lacks the harmonics that would sound hard.
  const pluck = Math.floor(size / 3);
  const shape = Float32Array.from(loop, (value, i) => value - loop[(i + pluck) % loop.length]);
  const fraction = period - size;
  const loss = 10 ** (-3 / (frequency * RINGING));
  let previous = 0;
  for (let i = 0, at = 0; start + i < track.length; i++, at = (at + 1) % shape.length) {
    const next = shape[(at + 1) % shape.length];
    const value = shape[at] * fraction + next * (1 - fraction);
    const filtered = loss * (value + dullness * (previous - value));
    previous = value;
    track[start + i] += level * shape[at] * Math.min(1, i / 30);
    shape[at] = filtered;
  }
}

/** A whistled note: `pitch` gives the frequency over the share of the note that has passed. */
export function whistle(track, at, length, pitch, { level = 1, breath = 0.06 }) {
  const start = indexOf(at);
  const samples = Math.min(track.length - start, indexOf(length));
  let phase = 0;
  for (let i = 0; i < samples; i++) {
    const share = i / samples;
    phase += (2 * Math.PI * pitch(share)) / SAMPLE_RATE;
    const swell = Math.sin(Math.PI * share) ** 0.7;
    track[start + i] += level * swell * (Math.sin(phase) + breath * Math.sin(2 * phase));
  }
}
