// Lays emoji and drawings over one another and writes the result as a small PNG.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';

/** Positions in the catalogue and in the drawings are given on a square of this many units. */
const UNITS = 256;
const WHOLE = [0, 0, UNITS];
const clear = { r: 0, g: 0, b: 0, alpha: 0 };

// Many small pictures at once are quicker than one picture on many threads.
sharp.concurrency(1);

const svg = (markup, size) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${UNITS} ${UNITS}">${markup}</svg>`,
  );

// What is nearly black vanishes on the dark theme: black hair becomes chestnut, black things a deep violet.
const LIFTS = { chestnut: [92, 50, 34], lifted: [70, 52, 124] };

async function liftDarkness(image, lift) {
  const { data, info } = await image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  for (let i = 0; i < data.length; i += 4) {
    const brightest = Math.max(data[i], data[i + 1], data[i + 2]);
    const share = Math.max(0, 1 - brightest / 150);
    for (let channel = 0; channel < 3; channel++) data[i + channel] += lift[channel] * share;
  }
  return sharp(data, { raw: info });
}

async function renderLayer(layer, canvas, emojiFolder) {
  const [left, top, size] = (layer.at ?? WHOLE).map((units) => Math.round((units * canvas) / UNITS));
  let image = layer.emoji
    ? sharp(readFileSync(join(emojiFolder, `${layer.emoji}.webp`)))
    : sharp(svg(layer.drawing, Math.max(size, UNITS)));
  for (const name of Object.keys(LIFTS)) if (layer[name]) image = await liftDarkness(image, LIFTS[name]);
  if (layer.tone) image = image.modulate(layer.tone);
  if (layer.flip) image = image.flop();
  return image
    .resize(size, size)
    .extend({ left, top, right: canvas - left - size, bottom: canvas - top - size, background: clear })
    .png({ compressionLevel: 1 })
    .toBuffer();
}

/** The layer's outline, `width` pixels wider: cut out of what lies below, it keeps the parts apart at small sizes. */
async function widerOutline(layer, canvas, width) {
  const alpha = await sharp(layer)
    .extractChannel(3)
    .blur(width * 0.7)
    .linear(9, -110)
    .raw()
    .toBuffer();
  const mask = Buffer.alloc(canvas * canvas * 4);
  for (let i = 0; i < alpha.length; i++) mask[i * 4 + 3] = alpha[i];
  return { input: mask, raw: { width: canvas, height: canvas, channels: 4 }, blend: 'dest-out' };
}

/** Emoji stand on a common line, as letters do: a turtle would lie at the foot of its button. */
async function centred(picture, canvas) {
  const raw = { width: canvas, height: canvas, channels: 4 };
  const { data, info } = await sharp(picture, { raw })
    .trim({ background: clear, threshold: 24 })
    .raw()
    .toBuffer({ resolveWithObject: true });
  const [left, top] = [canvas - info.width, canvas - info.height].map((rest) => Math.floor(rest / 2));
  const [right, bottom] = [canvas - info.width - left, canvas - info.height - top];
  return sharp(data, { raw: info }).extend({ left, top, right, bottom, background: clear }).raw().toBuffer();
}

/** Renders the layers of one picture, lowest first, to a PNG of `edge` pixels. */
export async function compose(layers, edge, emojiFolder) {
  const canvas = Math.max(edge, UNITS);
  const steps = [];
  for (const layer of layers) {
    const input = await renderLayer(layer, canvas, emojiFolder);
    if (layer.gap) steps.push(await widerOutline(input, canvas, layer.gap));
    steps.push({ input });
  }
  const picture = await sharp({ create: { width: canvas, height: canvas, channels: 4, background: clear } })
    .composite(steps)
    .raw()
    .toBuffer();
  return sharp(await centred(picture, canvas), { raw: { width: canvas, height: canvas, channels: 4 } })
    .resize(edge, edge)
    .png({ palette: true, quality: 92, effort: 7 })
    .toBuffer();
}
