// Shapes lit from above left, in the manner of the emoji set that they stand beside.
// Everything is drawn on a square of 256 units and returned as SVG markup.
import { createHash } from 'node:crypto';

/** Each colour as it runs over a body: lit top, lower edge, the tint of its shadow side, the glow of its lit rim. */
export const colours = {
  teal: ['#4fd3c4', '#078a93', '#0b4f93', '#c9fff2'],
  blue: ['#62bdff', '#2b73ee', '#4a36cc', '#d3f0ff'],
  sky: ['#b9ecff', '#5fb8f5', '#5a74e0', '#ffffff'],
  violet: ['#b79bff', '#7a4fe0', '#5a27b8', '#ecdfff'],
  green: ['#62e08c', '#129e5c', '#08706f', '#dcffd8'],
  red: ['#ff7d74', '#e3234f', '#a80f78', '#ffd9cb'],
  orange: ['#ffc650', '#fb8a1e', '#ee4f86', '#fff1c0'],
  amber: ['#d98a4e', '#96482a', '#6a2350', '#ffd9a6'],
  gold: ['#ffe07a', '#f7a823', '#ea6a4a', '#fff8d2'],
  pink: ['#ffb3c4', '#f26a92', '#c23d9a', '#ffe9ec'],
  white: ['#ffffff', '#e6e0f4', '#b3a3e2', '#ffffff'],
  silver: ['#e3e4f1', '#a9abc8', '#7d70b4', '#ffffff'],
  slate: ['#a3b3d6', '#6f7fb0', '#5b51a6', '#e3ecff'],
  night: ['#6a6392', '#38304f', '#241a4a', '#b3a9e0'],
  cream: ['#fff0d2', '#f5cf9c', '#e08f8f', '#ffffff'],
  fur: ['#f7cf9f', '#dd9a63', '#c46a70', '#fff0d0'],
  brown: ['#b07a5e', '#6e4038', '#4b2250', '#e9c0a0'],
};

const idOf = (kind, value) =>
  kind + createHash('md5').update(JSON.stringify(value)).digest('hex').slice(0, 8);

function gradient(top, bottom, area) {
  const id = idOf('g', [top, bottom, area]);
  const [x1, y1, x2, y2] = area ?? [0.3, 0, 0.7, 1];
  const units = area ? 'gradientUnits="userSpaceOnUse"' : '';
  return {
    id,
    markup:
      `<linearGradient id="${id}" ${units} x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">` +
      `<stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>`,
  };
}

/** Inner shadow on the side away from the light and an inner glow on the lit side, `depth` units deep. */
function light(shade, glow, depth, strength) {
  const id = idOf('f', [shade, glow, depth, strength]);
  const edge = (name, colour, dx, dy, opacity) =>
    `<feGaussianBlur in="SourceAlpha" stdDeviation="${depth * 0.7}"/>` +
    `<feOffset dx="${dx}" dy="${dy}" result="${name}Moved"/>` +
    `<feComposite in="SourceAlpha" in2="${name}Moved" operator="out" result="${name}Edge"/>` +
    `<feFlood flood-color="${colour}" flood-opacity="${opacity}"/>` +
    `<feComposite in2="${name}Edge" operator="in" result="${name}"/>`;
  return {
    id,
    markup:
      `<filter id="${id}" filterUnits="userSpaceOnUse" x="-64" y="-64" width="384" height="384" color-interpolation-filters="sRGB">` +
      edge('shade', shade, -depth * 0.55, -depth * 0.9, 0.85 * strength) +
      edge('glow', glow, depth * 0.45, depth * 0.6, 0.8 * strength) +
      `<feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="shade"/><feMergeNode in="glow"/></feMerge></filter>`,
  };
}

/**
 * One lit body. `shape` is the markup of its outline without colours.
 * `area` is the line along which the colour runs (x1, y1, x2, y2); without it the colour runs over the outline's own box.
 */
export function body(shape, colour, { depth = 12, strength = 1, area } = {}) {
  const [top, bottom, shade, glow] = colours[colour];
  const fill = gradient(top, bottom, area);
  const lit = light(shade, glow, depth, strength);
  return `<defs>${fill.markup}${lit.markup}</defs><g fill="url(#${fill.id})" filter="url(#${lit.id})">${shape}</g>`;
}

/** A lit line of the given width with round ends. */
export function rod(
  path,
  colour,
  width,
  { depth = width * 0.36, strength = 1, area = [60, 30, 190, 230] } = {},
) {
  const [top, bottom, shade, glow] = colours[colour];
  const fill = gradient(top, bottom, area);
  const lit = light(shade, glow, depth, strength);
  return (
    `<defs>${fill.markup}${lit.markup}</defs><g filter="url(#${lit.id})">` +
    `<path d="${path}" fill="none" stroke="url(#${fill.id})" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/></g>`
  );
}

/** Soft light on glass or plastic. */
export const gleam = (cx, cy, rx, ry, turn = 0, opacity = 0.75) =>
  `<defs><filter id="gleam" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="2.4"/></filter></defs>` +
  `<ellipse cx="${cx}" cy="${cy}" rx="${rx}" ry="${ry}" fill="#fff" opacity="${opacity}" filter="url(#gleam)" transform="rotate(${turn} ${cx} ${cy})"/>`;

export const circle = (cx, cy, r) => `<circle cx="${cx}" cy="${cy}" r="${r}"/>`;
export const ellipse = (cx, cy, rx, ry, turn = 0) =>
  `<ellipse cx="${cx}" cy="${cy}" rx="${rx}" ry="${ry}" transform="rotate(${turn} ${cx} ${cy})"/>`;
export const box = (x, y, width, height, r) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${r}"/>`;
export const outline = (d) => `<path d="${d}"/>`;
/** A flat line without light: marks on a body. */
export const line = (d, colour, width) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
export const flat = (shape, colour, opacity = 1) => `<g fill="${colour}" opacity="${opacity}">${shape}</g>`;
export const turned = (angle, markup, cx = 128, cy = 128) =>
  `<g transform="rotate(${angle} ${cx} ${cy})">${markup}</g>`;
