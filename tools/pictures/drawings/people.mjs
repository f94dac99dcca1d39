// People, pets and what is laid under or over them.
import { body, box, circle, ellipse, flat, line, outline, rod } from '../soft.mjs';

/**
 * The head ends at y 136 and the shoulders begin at 146. Those 10 units keep the two blue shapes
 * apart, so leave room when changing either.
 */
export const bust =
  body(
    outline(
      'M128 146C186 146 226 178 232 226C234 240 226 248 212 248H44C30 248 22 240 24 226C30 178 70 146 128 146Z',
    ),
    'blue',
    {
      depth: 16,
    },
  ) + body(circle(128, 74, 62), 'blue', { depth: 16 });

/**
 * The four toes go to one body call with an area of their own, and the pad to a second. The outer
 * toes mirror one another: 42 + 214 = 256, with opposite tilts.
 */
export const paw =
  body(
    ellipse(42, 112, 28, 36, -22) +
      ellipse(98, 60, 30, 40, -6) +
      ellipse(162, 60, 30, 40, 6) +
      ellipse(214, 112, 28, 36, 22),
    'orange',
    {
      depth: 11,
      area: [80, 20, 170, 240],
    },
  ) +
  body(
    outline(
      'M128 112C164 112 204 160 204 196C204 226 182 238 158 232C138 227 118 227 98 232C74 238 52 226 52 196C52 160 92 112 128 112Z',
    ),
    'orange',
    {
      depth: 14,
    },
  );

/**
 * left and right are the left edges of the eyes, not their centres. For a face centred on x 128,
 * right is 256 - 13 - left: with 62 that gives 181, as the guinea pig uses.
 */
const eyes = (left, right, y) => flat(box(left, y, 13, 28, 6.5) + box(right, y, 13, 28, 6.5), '#43354f');

/**
 * Drawn from back to front: the head hides the inner part of the ears, and the mask must precede
 * the eyes and nose or it would cover them. The glints are not mirrored: both sit 4 units in from
 * the left edge of their eye, so the light seems to come from one side.
 */
export const ferret =
  body(circle(52, 78, 34) + circle(204, 78, 34), 'brown', { depth: 9 }) +
  flat(circle(54, 82, 18) + circle(202, 82, 18), '#ffb3c4') +
  body(
    outline('M128 34C196 34 228 86 226 136C224 196 176 236 128 236C80 236 32 196 30 136C28 86 60 34 128 34Z'),
    'cream',
    { depth: 16 },
  ) +
  body(
    outline(
      'M46 120C52 92 92 88 128 104C164 88 204 92 210 120C216 152 186 172 160 164C146 160 138 150 128 150C118 150 110 160 96 164C70 172 40 152 46 120Z',
    ),
    'brown',
    {
      depth: 9,
      strength: 0.7,
    },
  ) +
  flat(box(84, 116, 14, 28, 7) + box(158, 116, 14, 28, 7), '#241a30') +
  flat(circle(88, 121, 4) + circle(162, 121, 4), '#fff') +
  flat(
    outline('M110 164C110 156 146 156 146 164C146 176 134 184 128 184C122 184 110 176 110 164Z'),
    '#ee5f8d',
  ) +
  line('M128 184V194M108 200C114 208 126 206 128 196C130 206 142 208 148 200', '#43354f', 7);

/**
 * Two plain rectangles, clipped to the head's outline, give the two halves of the coat. The white
 * blaze follows them and hides most of the seam at x 128. The id "head" has to stay unique within
 * one SVG, because url(#head) looks it up across the whole document.
 */
export const guineaPig =
  body(ellipse(36, 94, 30, 42, 38) + ellipse(220, 94, 30, 42, -38), 'pink', { depth: 10 }) +
  `<clipPath id="head"><path d="M128 26C198 26 238 84 236 148C234 206 184 238 128 238C72 238 22 206 20 148C18 84 58 26 128 26Z"/></clipPath>` +
  `<g clip-path="url(#head)">${body(box(0, 0, 128, 256, 0), 'orange', { depth: 1 })}${body(box(128, 0, 128, 256, 0), 'brown', { depth: 1 })}</g>` +
  body(
    outline(
      'M128 28C146 28 150 70 152 100C178 112 200 140 196 178C192 216 160 236 128 236C96 236 64 216 60 178C56 140 78 112 104 100C106 70 110 28 128 28Z',
    ),
    'white',
    {
      depth: 10,
      strength: 0.7,
    },
  ) +
  eyes(62, 181, 104) +
  flat(circle(66, 110, 4) + circle(185, 110, 4), '#fff') +
  flat(
    outline('M108 152C108 142 148 142 148 152C148 166 136 174 128 174C120 174 108 166 108 152Z'),
    '#ee5f8d',
  ) +
  line('M128 176V186M106 192C114 202 126 200 128 188C130 200 142 202 150 192', '#43354f', 7);

/** Closed, laughing eyes laid over the open ones of the dog's face. */
export const laughingDogEyes =
  flat(ellipse(104, 103, 15, 24) + ellipse(152, 103, 15, 24), '#f2c596') +
  line('M84 112C86 92 116 92 118 112M138 112C140 92 170 92 172 112', '#43354f', 11);

/**
 * The eye is placed by hand near the end of the curve at x 210, y 84, so it must follow if that
 * end moves.
 */
export const worm =
  rod('M44 196C44 120 104 226 128 150C148 88 176 56 210 84', 'pink', 44) +
  flat(circle(206, 74, 7), '#43354f');

/**
 * Ground of a portrait that fills a round frame: nearly a disc, yet wide enough to leave no empty edge. With a radius of
 * 128 it is the disc itself, for a picture that is also drawn whole inside such a frame.
 */
export const ground = (top, bottom, radius = 108) =>
  `<defs><linearGradient id="ground" x1="0.2" y1="0" x2="0.8" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient></defs>` +
  `<rect width="256" height="256" rx="${radius}" fill="url(#ground)"/>`;
