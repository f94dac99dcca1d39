// Signs: ticks and crosses on discs, arrows, clocks. One weight of line, so that they read as a family.
import { body, box, circle, flat, gleam, line, outline, rod } from '../soft.mjs';

const mark = (d, width = 26) => line(d, '#fff', width);

/**
 * The sign is finished markup, not path data, and follows the disc so that it lies on top. Path
 * data such as tick must pass through mark first, while exclamation is ready to use.
 */
const disc = (colour, sign) => body(circle(128, 128, 108), colour, { depth: 16 }) + sign;
const tile = (colour, sign) => body(box(22, 22, 212, 212, 50), colour, { depth: 16 }) + sign;

/**
 * Bare path data, shared by the disc, the tile and the verified badge: a change here alters all
 * three.
 */
const tick = 'M80 132L114 166L178 96';
const cross = 'M92 92L164 164M164 92L92 164';
const exclamation = mark('M128 72V138', 28) + flat(circle(128, 182, 16), '#fff');

export const tickDisc = disc('green', mark(tick, 28));
export const crossDisc = disc('red', mark(cross, 28));
export const attentionDisc = disc('orange', exclamation);
export const helpDisc = disc(
  'blue',
  mark('M98 102C98 82 111 70 129 70C148 70 161 83 161 100C161 122 129 124 129 148', 26) +
    flat(circle(129, 187, 16), '#fff'),
);
export const tickTile = tile('green', mark(tick, 28));
/**
 * The arc's ends are 76 units apart, exactly twice its radius of 38, which makes it a half circle
 * reaching x 190. If the ends move further apart without a larger radius, SVG enlarges the arc by
 * itself.
 */
export const undoTile = tile('orange', mark('M104 66L66 104L104 142M70 104H152A38 38 0 0 1 152 180H108', 26));

export const plus = rod('M128 40V216M40 128H216', 'teal', 50);
export const closeCross = rod('M58 58L198 198M198 58L58 198', 'slate', 46);
/**
 * The shaft stops at x 44, 8 units short of the tip, so that its end stays beneath the wide
 * strokes of the head.
 */
export const backArrow = rod('M218 128H44M112 52L36 128L112 204', 'slate', 42);
export const chevronRight = rod('M92 42L178 128L92 214', 'slate', 46);
/**
 * Mirror image of the right chevron: x becomes 256 - x, so 92 turns into 164 and 178 into 78.
 * Change both together.
 */
export const chevronLeft = rod('M164 42L78 128L164 214', 'slate', 46);

/**
 * The hands come last, as finished markup, and should start at x 128, y 128. The hour dots sit 62
 * units from there, inside the white field of radius 78.
 */
const face = (colour, hands) =>
  body(circle(128, 128, 106), colour, { depth: 14 }) +
  body(circle(128, 128, 78), 'white', { depth: 9, strength: 0.7 }) +
  flat(circle(128, 66, 6) + circle(128, 190, 6) + circle(66, 128, 6) + circle(190, 128, 6), '#8b7fb8') +
  hands;

/**
 * The hands differ in colour and width, so the hub is drawn after them to cover the place where
 * they meet.
 */
export const plannedClock = face(
  'blue',
  line('M128 128V84', '#3a2f5c', 18) +
    line('M128 128L160 146', '#e3234f', 14) +
    flat(circle(128, 128, 11), '#3a2f5c'),
);
export const plainClock = face(
  'violet',
  line('M128 128V82', '#3a2f5c', 18) + line('M128 128H164', '#3a2f5c', 18),
);

/** An open circle whose arrow runs against the clock. */
const backwards = (colour, width) =>
  rod('M62 74A86 86 0 1 1 42 128', colour, width) +
  body(outline('M34 34C30 30 22 33 22 39V100C22 104 25 107 29 107H90C96 107 99 99 95 95Z'), colour, {
    depth: 8,
  });

/**
 * The ring's line is centred about 86 units out and is 32 wide, so its inner edge is near 70. The
 * white disc of 76 reaches beneath it and leaves no seam, provided it is drawn first.
 */
export const historyClock =
  body(circle(128, 128, 76), 'white', { depth: 8, strength: 0.7 }) +
  backwards('teal', 32) +
  line('M128 84V132L160 150', '#3a2f5c', 20);
export const restoreArrow = backwards('green', 40);

/** Two halves of a round trip, for cycles. */
export const cycleArrows =
  rod('M48 116A82 82 0 0 1 186 70', 'violet', 34) +
  body(
    outline('M214 34V98C214 103 210 107 205 107H142C135 107 132 99 137 94L201 30C206 25 214 28 214 34Z'),
    'violet',
    {
      depth: 8,
    },
  ) +
  rod('M208 140A82 82 0 0 1 70 186', 'pink', 34) +
  body(
    outline('M42 222V158C42 153 46 149 51 149H114C121 149 124 157 119 162L55 226C50 231 42 228 42 222Z'),
    'pink',
    {
      depth: 8,
    },
  );

/** Laid across a picture: "not this", "off". */
export const slash = rod('M34 34L222 222', 'red', 28, { area: [40, 40, 216, 216] });
/**
 * SVG drops an arc whose two ends coincide, so this one ends at 128.1 and Z closes the last tenth.
 * The bar's ends lie about 96 units from the centre, under the ring, which covers them because it
 * comes second.
 */
export const banRing = rod('M60 60L196 196', 'red', 24) + rod('M128 24A104 104 0 1 0 128.1 24Z', 'red', 26);

/**
 * Eight circles stand 45 degrees apart, 78 units from the centre, and reach 78 + 38 = 116.
 * Neighbours are about 60 units apart and so overlap. The empty separator matters, as join would
 * otherwise put commas into the markup.
 */
const scallops = Array.from({ length: 8 }, (_, i) => {
  const angle = (i * Math.PI) / 4;
  return circle(128 + 78 * Math.cos(angle), 128 + 78 * Math.sin(angle), 38);
}).join('');
export const verifiedBadge =
  body(circle(128, 128, 92) + scallops, 'blue', { depth: 14, area: [80, 20, 170, 236] }) + mark(tick, 28);

export const plusBadge =
  body(circle(128, 128, 110), 'green', { depth: 20 }) + mark('M128 74V182M74 128H182', 40);
export const crossBadge =
  body(circle(128, 128, 110), 'red', { depth: 20 }) + mark('M128 80V176M80 128H176', 48);

export const funnel =
  body(
    outline(
      'M44 34H212C230 34 238 54 226 68L158 146V196C158 204 154 211 147 215L121 231C110 238 98 230 98 218V146L30 68C18 54 26 34 44 34Z',
    ),
    'violet',
    { depth: 14 },
  ) + gleam(92, 62, 34, 9, 0, 0.5);

/**
 * The cloth starts at x 66 and overlaps the pole, so the pole goes first. The six dark patches
 * meet at shared corners, such as x 110, y 75, and follow the wave of the cloth: move a corner in
 * both patches that use it.
 */
export const finishFlag =
  rod('M60 34V226', 'slate', 22, { area: [50, 30, 70, 230] }) +
  body(
    outline(
      'M66 40C106 20 146 64 222 40C228 38 234 42 234 48V144C234 150 230 154 224 156C148 178 106 136 66 156Z',
    ),
    'white',
    {
      depth: 10,
    },
  ) +
  flat(
    outline(
      'M72 44C86 38 98 39 110 43V75C98 71 86 71 72 76ZM148 56C162 60 176 60 190 56V90C176 94 162 93 148 89ZM110 75C122 79 134 85 148 89V121C134 117 122 111 110 107ZM190 90C204 88 216 86 228 82V114C216 118 204 121 190 122ZM72 108C86 103 98 103 110 107V139C98 136 86 137 72 141ZM148 121C162 125 176 126 190 122V156C176 158 162 157 148 153Z',
    ),
    '#3d3357',
  );
