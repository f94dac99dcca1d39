/*
 * Compares the WAV files in assets/sounds with the table below, by name and length, and checks the
 * samples of each for quiet ends and a peak within bounds.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

// The lengths that the app shows a playing melody for.
const MILLISECONDS: Record<string, number> = {
  'kalvio_soft_chime.wav': 2200,
  'kalvio_gentle_tone.wav': 2050,
  'kalvio_kalimba.wav': 2400,
  'kalvio_warm_rhodes.wav': 2350,
  'kalvio_birds.wav': 2300,
  'kalvio_water_drop.wav': 2000,
  'kalvio_aurora.wav': 2150,
  'kalvio_zen_bowl.wav': 1950,
  'kalvio_bell.wav': 2150,
  'kalvio_music_box.wav': 2050,
};

function readWav(name: string) {
  const file = readFileSync(`assets/sounds/${name}`);
  // Skips a 44-byte header and takes the rest as 16-bit samples of one channel; a longer header or
  // stereo would falsify the length.
  const samples = new Int16Array(file.buffer, file.byteOffset + 44, (file.length - 44) / 2);
  return { rate: file.readUInt32LE(24), samples: [...samples].map((sample) => sample / 32768) };
}

it('writes these melodies and no others', () => {
  const written = readdirSync('assets/sounds').filter((name) => name.endsWith('.wav'));
  expect(written.sort()).toEqual(Object.keys(MILLISECONDS).sort());
});

it.each(Object.entries(MILLISECONDS))('%s lasts %i ms and neither clicks nor clips', (name, length) => {
  const { rate, samples } = readWav(name);
  expect((samples.length / rate) * 1000).toBeCloseTo(length, 0);
  // A jump from or to silence is heard as a click; 0.001 allows 32 steps of 32768.
  expect(Math.abs(samples[0])).toBeLessThan(0.001);
  expect(Math.abs(samples[samples.length - 1])).toBeLessThan(0.001);
  const peak = Math.max(...samples.map(Math.abs));
  expect(peak).toBeGreaterThan(0.25);
  expect(peak).toBeLessThan(0.97);
});
