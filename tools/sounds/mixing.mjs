// What happens to a whole track: echo, room, loudness and the file.
import { SAMPLE_RATE } from './instruments.mjs';

/** Repeats the track every `seconds`, each time softer and duller. */
export function echo(track, seconds, feedback, dullness = 0.5) {
  const delay = Math.round(seconds * SAMPLE_RATE);
  let dull = 0;
  for (let i = delay; i < track.length; i++) {
    dull += (1 - dullness) * (track[i - delay] - dull);
    track[i] += feedback * dull;
  }
}

/** A small room: combs that lose their treble, then two diffusers. */
export function room(track, amount, size = 1) {
  const wet = new Float32Array(track.length);
  for (const seconds of [0.0297, 0.0371, 0.0411, 0.0437]) {
    const line = new Float32Array(Math.round(seconds * size * SAMPLE_RATE));
    let dull = 0;
    for (let i = 0, at = 0; i < track.length; i++, at = (at + 1) % line.length) {
      const out = line[at];
      dull += 0.65 * (out - dull);
      line[at] = track[i] + 0.8 * dull;
      wet[i] += out / 4;
    }
  }
  for (const seconds of [0.005, 0.0017]) {
    const line = new Float32Array(Math.round(seconds * SAMPLE_RATE));
    for (let i = 0, at = 0; i < wet.length; i++, at = (at + 1) % line.length) {
      const out = line[at] - 0.7 * wet[i];
      line[at] = wet[i] + 0.7 * out;
      wet[i] = out;
    }
  }
  for (let i = 0; i < track.length; i++) track[i] += amount * wet[i];
}

/** Second-order filter from its normalised coefficients. */
function filtered(input, [b0, b1, b2, a1, a2]) {
  const output = new Float32Array(input.length);
  let x1 = 0;
  let x2 = 0;
  let y1 = 0;
  let y2 = 0;
  for (let i = 0; i < input.length; i++) {
    const y = b0 * input[i] + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1;
    x1 = input[i];
    y2 = y1;
    y1 = y;
    output[i] = y;
  }
  return output;
}

function highPass(frequency) {
  const w = (2 * Math.PI * frequency) / SAMPLE_RATE;
  const alpha = Math.sin(w) / Math.SQRT2;
  const a0 = 1 + alpha;
  const b = (1 + Math.cos(w)) / 2 / a0;
  return [b, -2 * b, b, (-2 * Math.cos(w)) / a0, (1 - alpha) / a0];
}

function highShelf(frequency, decibels) {
  const a = 10 ** (decibels / 40);
  const w = (2 * Math.PI * frequency) / SAMPLE_RATE;
  const cos = Math.cos(w);
  const slope = Math.SQRT2 * Math.sqrt(a) * Math.sin(w);
  const a0 = a + 1 - (a - 1) * cos + slope;
  return [
    (a * (a + 1 + (a - 1) * cos + slope)) / a0,
    (-2 * a * (a - 1 + (a + 1) * cos)) / a0,
    (a * (a + 1 + (a - 1) * cos - slope)) / a0,
    (2 * (a - 1 - (a + 1) * cos)) / a0,
    (a + 1 - (a - 1) * cos - slope) / a0,
  ];
}

/** Loudness of the loudest 0.4 seconds in decibels, weighted as broadcasters weight it for the ear. */
export function loudness(track) {
  const weighted = filtered(filtered(track, highShelf(1500, 4)), highPass(60));
  const length = Math.round(0.4 * SAMPLE_RATE);
  let sum = 0;
  let loudest = 0;
  for (let i = 0; i < weighted.length; i++) {
    sum += weighted[i] ** 2 - (i >= length ? weighted[i - length] ** 2 : 0);
    loudest = Math.max(loudest, sum);
  }
  return 10 * Math.log10(loudest / length) - 0.7;
}

const TARGET_LOUDNESS = -14;
/** Above this the peaks are rounded off. */
const KNEE = 0.7;
const CEILING = 0.95;
const FADE_IN = 0.002;
const FADE_OUT = 0.22;

function limit(sample) {
  const size = Math.abs(sample);
  if (size <= KNEE) return sample;
  const room = CEILING - KNEE;
  return Math.sign(sample) * (KNEE + room * Math.tanh((size - KNEE) / room));
}

/** Brings a track to the loudness that all melodies share, and lets it begin and end in silence. */
export function master(track) {
  const clean = filtered(track, highPass(60));
  for (let i = 0; i < clean.length; i++) {
    const begun = Math.min(1, i / (FADE_IN * SAMPLE_RATE));
    const left = Math.min(1, (clean.length - 1 - i) / (FADE_OUT * SAMPLE_RATE));
    clean[i] *= begun * Math.sin((Math.PI / 2) * left) ** 2;
  }
  // Rounding the peaks takes some loudness away again, so a second pass makes up for it.
  for (let pass = 0; pass < 3; pass++) {
    const gain = 10 ** ((TARGET_LOUDNESS - loudness(clean)) / 20);
    for (let i = 0; i < clean.length; i++) clean[i] = limit(clean[i] * gain);
  }
  return clean;
}

/** A WAV file of one channel with 16 bits a sample. */
export function wavFile(track) {
  const file = Buffer.alloc(44 + track.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(36 + track.length * 2, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(SAMPLE_RATE, 24);
  file.writeUInt32LE(SAMPLE_RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(track.length * 2, 40);
  track.forEach((sample, i) => {
    file.writeInt16LE(Math.round(sample * 32767), 44 + i * 2);
  });
  return file;
}
