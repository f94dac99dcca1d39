// The ten melodies. Each is composed onto an empty track of its length.
import { hz, knock, noiseSource, SAMPLE_RATE, strike, string, whistle } from './instruments.mjs';
import { echo, room } from './mixing.mjs';

// How bodies sound when struck: multiple of the frequency, loudness, seconds to die away.
const crystal = [
  [1, 1, 1.6],
  [2.002, 0.22, 0.9],
  [2.76, 0.3, 0.35],
  [5.4, 0.12, 0.16],
];
const ice = [
  [1, 1, 1.1],
  [1.004, 0.5, 1],
  [2.76, 0.5, 0.4],
  [4.1, 0.22, 0.2],
  [5.4, 0.2, 0.12],
];
const bamboo = [
  [1, 1, 0.6],
  [2.02, 0.16, 0.25],
  [3.93, 0.34, 0.12],
  [6.8, 0.1, 0.05],
];
const brass = [
  [0.5, 0.45, 1.6],
  [1, 1, 1.4],
  [1.19, 0.45, 1],
  [1.5, 0.3, 0.8],
  [2, 0.7, 0.8],
  [2.74, 0.35, 0.45],
  [3.76, 0.2, 0.3],
  [5.2, 0.12, 0.15],
];
const clearSynth = Array.from({ length: 10 }, (_, i) => [i + 1, 1 / (i + 1) ** 1.15, 0.62 / (1 + 0.4 * i)]);

/** Crystal chimes that tumble down and glint up once more. */
function pixies(track) {
  const fall = ['E7', 'C#7', 'B6', 'G#6', 'F#6', 'E6', 'C#6', 'B5'];
  fall.forEach((note, i) => {
    strike(track, 0.01 + i * 0.085, hz(note), { partials: crystal, level: 0.55 + i * 0.06 });
  });
  strike(track, 0.01, hz('E5'), { partials: crystal, level: 0.35, attack: 0.02 });
  ['E6', 'G#6', 'B6', 'E7'].forEach((note, i) => {
    strike(track, 0.98 + i * 0.11, hz(note), { partials: crystal, level: 0.8 - i * 0.08 });
  });
  room(track, 0.5, 1.3);
}

/** A bamboo xylophone that hops over its own bass. */
function woodDance(track) {
  const beat = 0.2;
  const tune = [
    ['C5', 0],
    ['E5', 1],
    ['G5', 1.66],
    ['A5', 2.66],
    ['G5', 3.66],
    ['E5', 4.33],
    ['G5', 5],
    ['C6', 6],
  ];
  for (const [note, at] of tune) {
    strike(track, 0.01 + at * beat, hz(note), { partials: bamboo, level: 0.9, attack: 0.0015 });
    knock(track, 0.01 + at * beat, hz(note) * 1.5, { level: 0.35, length: 0.012, seed: at * 7 + 3 });
  }
  for (const [note, at] of [
    ['C4', 0],
    ['G4', 2],
    ['C4', 4],
    ['E4', 6],
  ])
    strike(track, 0.01 + at * beat, hz(note), { partials: bamboo, level: 0.6 });
  room(track, 0.22);
}

/** Single strings, then the chord they belong to. */
function acousticGuitar(track) {
  ['G3', 'D4', 'G4', 'B4', 'D5'].forEach((note, i) => {
    string(track, 0.005 + i * 0.17, hz(note), { level: 1, softness: 0.45, seed: i + 1 });
  });
  ['G3', 'B3', 'D4', 'G4', 'B4', 'G5'].forEach((note, i) => {
    string(track, 0.96 + i * 0.024, hz(note), { level: 0.85, softness: 0.5, seed: i + 11 });
  });
  room(track, 0.2, 0.8);
}

/** A deep ping that comes back from far away. */
function sonar(track) {
  const sinking = (t) => 1 - 0.012 * Math.min(1, t * 4);
  const ping = [
    [0.5, 0.5, 0.8],
    [1, 1, 0.95],
    [2, 0.28, 0.5],
    [3, 0.1, 0.25],
  ];
  strike(track, 0.005, hz('D5'), { partials: ping, attack: 0.008, bend: sinking });
  strike(track, 1.08, hz('A5'), { partials: ping, level: 0.8, attack: 0.008, bend: sinking });
  echo(track, 0.27, 0.5, 0.45);
  room(track, 0.45, 1.6);
}

/** Two birds in a wood that is just waking up. */
function morningForest(track) {
  const leaves = noiseSource(5);
  let rustle = 0;
  for (let i = 0; i < track.length; i++) {
    rustle += 0.12 * (leaves() - rustle);
    track[i] += 0.02 * rustle * (1 + 0.6 * Math.sin((5 * i) / SAMPLE_RATE));
  }
  const call = (at, from, to, length, level) =>
    whistle(track, at, length, (share) => from + (to - from) * Math.sin((Math.PI / 2) * share), { level });
  call(0.01, hz('E7'), hz('G7'), 0.13, 0.9);
  call(0.17, hz('G7'), hz('C7'), 0.16, 0.9);
  // The trill: one breath whose pitch flutters between two notes.
  whistle(track, 0.38, 0.52, (share) => hz('A7') * (1 + 0.07 * Math.sin(2 * Math.PI * 12 * share)), {
    level: 0.8,
  });
  call(0.98, hz('C7'), hz('E7'), 0.11, 0.7);
  call(1.12, hz('E7'), hz('A7'), 0.11, 0.8);
  call(1.26, hz('A7'), hz('G7'), 0.2, 0.85);
  whistle(track, 1.54, 0.34, (share) => hz('E7') * (1 + 0.09 * Math.sin(2 * Math.PI * 7 * share)), {
    level: 0.55,
  });
  echo(track, 0.19, 0.18, 0.6);
  room(track, 0.55, 1.7);
}

/** Drops fall into a still pool, and the ripple runs out. */
function waterBubbles(track) {
  // A closing bubble sounds higher and higher.
  const drop = (at, frequency, level, rise = 7) => {
    strike(track, at, frequency, {
      partials: [
        [1, 1, 0.16],
        [2, 0.08, 0.06],
      ],
      level,
      attack: 0.002,
      bend: (t) => 1 + rise * t,
    });
    knock(track, at, 4200, { level: 0.1 * level, length: 0.004, seed: Math.round(frequency) });
  };
  const drops = [
    [0.01, 'G5', 1],
    [0.2, 'C6', 0.9],
    [0.33, 'E5', 0.9],
    [0.55, 'G5', 1],
    [0.68, 'D6', 0.9],
    [0.79, 'A5', 0.8],
  ];
  for (const [at, note, level] of drops) drop(at, hz(note), level);
  for (let i = 0; i < 9; i++)
    drop(0.98 + i * 0.062 + i * i * 0.003, hz('C6') * 1.06 ** i, 0.8 * 0.84 ** i, 5);
  echo(track, 0.13, 0.22, 0.5);
  room(track, 0.35, 1.2);
}

/** Bells of ice in a quick waltz, with frost in the air. */
function iceDance(track) {
  const step = 0.142;
  const waltz = ['B5', 'F#6', 'D7', 'A5', 'E6', 'C#7', 'G5', 'D6', 'B6', 'F#7'];
  waltz.forEach((note, i) => {
    const stress = i % 3 === 0 ? 1 : 0.62;
    strike(track, 0.01 + i * step, hz(note), { partials: ice, level: stress, attack: 0.0015 });
  });
  const chance = noiseSource(21);
  for (let i = 0; i < 26; i++) {
    strike(track, 0.05 + i * 0.055, 5200 + 2600 * chance(), {
      partials: [[1, 0.07, 0.12]],
      level: 1 - i / 34,
    });
  }
  room(track, 0.4, 1.1);
}

/** Cogs click, the spring lets go, and a brass bell answers. */
function clockwork(track) {
  const tick = (at, tone, level) => {
    knock(track, at, tone, { level, length: 0.007, width: 0.25, seed: Math.round(at * 1000) + 1 });
    strike(track, at, tone, {
      partials: [
        [1, 0.5, 0.05],
        [1.51, 0.3, 0.04],
      ],
      level,
      attack: 0.0005,
    });
  };
  for (let i = 0; i < 4; i++) tick(0.01 + i * 0.14, i % 2 ? 1900 : 2700, 2);
  strike(track, 0.57, hz('E5'), { partials: brass, level: 0.8, attack: 0.002 });
  strike(track, 0.85, hz('G#5'), { partials: brass, level: 0.65, attack: 0.002 });
  strike(track, 1.13, hz('B5'), { partials: brass, level: 0.7, attack: 0.002 });
  for (let i = 0; i < 4; i++) tick(0.71 + i * 0.28, i % 2 ? 1900 : 2700, 0.4);
  room(track, 0.25);
}

/** A clean pulse that climbs and is mirrored in its echo. */
function aiSynth(track) {
  const pulse = (at, note, level) => {
    // Two voices a few cents apart give the tone its width.
    for (const detune of [0.998, 1.002])
      strike(track, at, hz(note) * detune, { partials: clearSynth, level: level / 2, attack: 0.006 });
    strike(track, at, hz(note) / 2, { partials: [[1, 0.4, 0.4]], level, attack: 0.01 });
  };
  const figure = ['A4', 'E5', 'B5'];
  figure.forEach((note, i) => {
    pulse(0.005 + i * 0.13, note, 0.9);
    pulse(0.72 + i * 0.13, note, 0.9);
  });
  pulse(1.11, 'C#6', 1);
  pulse(1.11, 'E5', 0.6);
  echo(track, 0.195, 0.34, 0.3);
  room(track, 0.2, 1.2);
}

/** Every hop springs higher than the last. */
function springPop(track) {
  const spring = [
    [1, 1, 0.7],
    [2, 0.42, 0.4],
    [3, 0.2, 0.22],
    [4, 0.12, 0.1],
  ];
  // The note swings up past its pitch and settles.
  const boing = (t) => 1 - 0.32 * Math.exp(-t * 38) * Math.cos(t * 95);
  const hops = [
    [0, 'C5'],
    [0.2, 'E5'],
    [0.38, 'G5'],
    [0.54, 'C6'],
    [0.86, 'E5'],
    [1.05, 'G5'],
    [1.22, 'C6'],
    [1.37, 'E6'],
  ];
  for (const [at, note] of hops) {
    strike(track, 0.005 + at, hz(note), { partials: spring, level: 0.9, attack: 0.003, bend: boing });
    knock(track, 0.005 + at, 1300, { level: 0.16, length: 0.008, seed: Math.round(at * 100) + 1 });
  }
  room(track, 0.22);
}

/** The catalogue's melodies by their file names, with their length in milliseconds. */
export const melodies = {
  kalvio_soft_chime: [2200, pixies],
  kalvio_gentle_tone: [2050, woodDance],
  kalvio_kalimba: [2400, acousticGuitar],
  kalvio_warm_rhodes: [2350, sonar],
  kalvio_birds: [2300, morningForest],
  kalvio_water_drop: [2000, waterBubbles],
  kalvio_aurora: [2150, iceDance],
  kalvio_zen_bowl: [1950, clockwork],
  kalvio_bell: [2150, aiSynth],
  kalvio_music_box: [2050, springPop],
};
