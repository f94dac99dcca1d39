// Things of the household and of the phone that the emoji set lacks.
import { body, box, circle, flat, line, outline, rod, turned } from '../soft.mjs';

/**
 * The line at y 98 parts the two doors, with one handle above it and one below. The snowflake is
 * three strokes through x 142, y 170, each about 76 units long and 60 degrees from the next.
 */
export const fridge =
  body(box(48, 8, 160, 240, 30), 'sky', { depth: 16 }) +
  line('M52 98H204', '#5a8fe0', 8) +
  rod('M74 52V76M74 122V160', 'white', 16) +
  line('M142 132V208M109 151L175 189M175 151L109 189', '#fff', 14);

export const bathroomScale =
  body(box(16, 28, 224, 204, 48), 'teal', { depth: 18 }) +
  body(
    outline(
      'M72 116C72 84 96 62 128 62C160 62 184 84 184 116C184 124 178 128 170 128H86C78 128 72 124 72 116Z',
    ),
    'white',
    {
      depth: 8,
    },
  ) +
  line('M92 106L98 100M110 84L113 90M146 84L143 90M164 106L158 100', '#8b7fb8', 7) +
  line('M128 118L142 88', '#e3234f', 11) +
  flat(box(50, 158, 62, 44, 18) + box(144, 158, 62, 44, 18), '#fff', 0.3);

/**
 * The lid's second subpath runs against the direction of the first, which leaves an opening under
 * the handle when the shape is filled. Reversing it would close the opening under SVG's default
 * fill rule. The lid overlaps the top of the bin by 4 units and so comes last.
 */
export const bin =
  body(outline('M46 78H210L196 218C194 234 182 244 166 244H90C74 244 62 234 60 218Z'), 'red', { depth: 16 }) +
  line('M98 116L104 202M128 116V202M158 116L152 202', '#fff', 13) +
  body(
    outline(
      'M92 40C92 24 104 12 120 12H136C152 12 164 24 164 40H206C222 40 230 50 230 62C230 74 222 82 206 82H50C34 82 26 74 26 62C26 50 34 40 50 40ZM114 40H142C142 36 139 33 135 33H121C117 33 114 36 114 40Z',
    ),
    'red',
    {
      depth: 10,
    },
  );

/**
 * The box gives the cloud its level foot: its lower edge at 136 + 72 = 208 meets the lowest points
 * of the left circle, 146 + 62, and the right one, 160 + 48.
 */
export const cloud = body(
  circle(92, 146, 62) + circle(150, 112, 66) + circle(194, 160, 48) + box(60, 136, 150, 72, 36),
  'sky',
  { depth: 16, area: [90, 40, 170, 216] },
);

/**
 * Path data for four separate brackets, shared by both scan pictures. Drawn 24 wide, they reach
 * inwards to 26 + 12 = 38 and leave 4 units before the card at 42.
 */
const corners =
  'M74 26H54C38 26 26 38 26 54V74M182 26H202C218 26 230 38 230 54V74M26 182V202C26 218 38 230 54 230H74M230 182V202C230 218 218 230 202 230H182';
const card = body(box(42, 42, 172, 172, 26), 'white', { depth: 9 });

/**
 * The bars differ in width but keep gaps of 10 units. The red beam follows them, halfway between
 * their ends at 70 and 186. As a level line it has no height of its own; the area gives it 20
 * units.
 */
export const barcodeScan =
  rod(corners, 'blue', 24) +
  card +
  flat(
    box(64, 70, 18, 116, 3) +
      box(92, 70, 8, 116, 3) +
      box(110, 70, 22, 116, 3) +
      box(142, 70, 8, 116, 3) +
      box(160, 70, 12, 116, 3) +
      box(182, 70, 10, 116, 3),
    '#3a2f5c',
  ) +
  rod('M24 128H232', 'red', 18, { area: [24, 118, 232, 138] });

/**
 * This square and the two below it must stay concentric: 10 + 32 + 10 and 18 + 16 + 18 both make
 * 52. They are painted dark, white and dark in that order, since another order would bury the
 * smaller ones.
 */
const finder = (x, y) => box(x, y, 52, 52, 10);
const finderHole = (x, y) => box(x + 10, y + 10, 32, 32, 5);
const finderCore = (x, y) => box(x + 18, y + 18, 16, 16, 3);
export const qrScan =
  rod(corners, 'teal', 24) +
  card +
  flat(finder(62, 62) + finder(142, 62) + finder(62, 142), '#3a2f5c') +
  flat(finderHole(62, 62) + finderHole(142, 62) + finderHole(62, 142), '#fff') +
  flat(finderCore(62, 62) + finderCore(142, 62) + finderCore(62, 142), '#3a2f5c') +
  flat(
    box(140, 140, 22, 22, 4) +
      box(172, 140, 22, 22, 4) +
      box(156, 158, 20, 20, 4) +
      box(140, 174, 22, 20, 4) +
      box(174, 174, 20, 20, 4),
    '#3a2f5c',
  );

export const outArrow = rod('M24 128H190M128 62L196 128L128 194', 'red', 46);

export const heart =
  'M128 232C118 232 20 168 20 92C20 54 48 26 82 26C102 26 119 36 128 52C137 36 154 26 174 26C208 26 236 54 236 92C236 168 138 232 128 232Z';
/**
 * This line spans the heart's full width, 20 to 236, so the cut goes through both edges. The red
 * heart has a shorter line of its own that stays inside.
 */
const pulse = 'M20 126H74L98 82L130 172L154 112L166 126H236';
export const heartPulse =
  body(outline(heart), 'red', { depth: 18 }) +
  line('M48 126H80L102 84L132 168L154 114L164 126H208', '#fff', 17);

/** The brand's sign: a heart that the pulse line cuts through. */
const cutHeart = (paint) =>
  `<mask id="pulse"><rect width="256" height="256" fill="#fff"/>${line(pulse, '#000', 20)}</mask>` +
  `<g mask="url(#pulse)">${paint}</g>`;
/**
 * Read from right to left: the middle of the square moves to the origin, is scaled there, and is
 * put back 2 units lower. At 0.56 the heart spans about x 68 to 188, well within the middle two
 * thirds, 43 to 213.
 */
const shrunk = (scale, markup) =>
  `<g transform="translate(128 130) scale(${scale}) translate(-128 -128)">${markup}</g>`;
/**
 * Black in the mask hides the heart, so the ground shows through the pulse line. Mask and heart
 * are shrunk together, which keeps the cut in place.
 */
const whiteHeart = cutHeart(body(outline(heart), 'white', { depth: 12, strength: 0.7 }));
export const brandTile = body(box(8, 8, 240, 240, 62), 'teal', { depth: 16 }) + shrunk(0.7, whiteHeart);
/** Android crops a launcher picture to a shape of its own and keeps only the middle two thirds for sure. */
export const launcherHeart = shrunk(0.56, whiteHeart);
export const launcherShape = shrunk(0.56, cutHeart(flat(outline(heart), '#fff')));
/** The status bar takes only the outline, in one colour. */
export const statusBarHeart = cutHeart(flat(outline(heart), '#fff'));

/**
 * The rays end at y 48 before turning and the disc begins at 60, which leaves a ring of 12 units
 * between them.
 */
const sun =
  circle(128, 128, 68) +
  Array.from({ length: 8 }, (_, i) => turned(i * 45, box(115, 6, 26, 42, 13))).join('');
/**
 * Both halves of the sun take these same settings, and each is the whole sun clipped to its side,
 * so their shapes meet at x 128.
 */
const wholeSun = { depth: 11, area: [80, 10, 176, 246] };
/** One sun, its left half by day and its right half by night. */
export const halfDayHalfNight =
  `<clipPath id="day"><rect width="128" height="256"/></clipPath>` +
  `<clipPath id="night"><rect x="128" width="128" height="256"/></clipPath>` +
  `<g clip-path="url(#day)">${body(sun, 'orange', wholeSun)}</g>` +
  `<g clip-path="url(#night)">${body(sun, 'violet', wholeSun)}</g>`;

export const page =
  body(
    outline('M66 8H152L216 72V216C216 234 203 248 186 248H66C49 248 36 234 36 216V40C36 22 49 8 66 8Z'),
    'sky',
    { depth: 14 },
  ) +
  body(outline('M152 8L216 72H172C161 72 152 63 152 52Z'), 'blue', { depth: 6 }) +
  line('M74 116H178M74 154H178M74 192H138', '#fff', 17);

/** A ball that has come to rest, its trail behind it. */
export const pausedBall =
  flat(circle(52, 128, 44), '#b79bff', 0.35) +
  flat(circle(92, 128, 60), '#a283f5', 0.5) +
  body(circle(156, 128, 88), 'violet', { depth: 16 }) +
  line('M134 92V164M178 92V164', '#fff', 24);

/**
 * The clip comes after board and sheet because it overlaps both; the sheet starts at y 52 and the
 * clip ends at 56.
 */
export const clipboardPulse =
  body(box(38, 26, 180, 222, 30), 'teal', { depth: 14 }) +
  body(box(58, 52, 140, 176, 14), 'white', { depth: 6, strength: 0.6 }) +
  body(box(84, 6, 88, 50, 20), 'silver', { depth: 8 }) +
  line('M72 122H98L114 88L138 150L152 122H184', '#e3234f', 13) +
  line('M80 180H176M80 204H142', '#a99ed0', 11);

/**
 * The cross is centred on x 128, y 180, not on the square. That offset counts when it is layered
 * with another picture; drawn alone, it would be trimmed and centred by compose.
 */
export const cabinetCross = body(outline('M106 132H150V158H176V202H150V228H106V202H80V158H106Z'), 'white', {
  depth: 6,
  strength: 0.6,
});

/**
 * The right and lower halves mirror the left and upper ones through 256 - x and 256 - y, so two
 * numbers fix the whole shape. almond(4, 36) spans 4 to 252 by 36 to 220, and almond(28, 58)
 * inside it leaves a lid 24 units wide at the corners and 22 at the top.
 */
const almond = (left, top) =>
  outline(
    `M${left} 128C${left + 34} ${top + 30} ${left + 70} ${top} 128 ${top}C${186 - left} ${top} ${222 - left} ${top + 30} ${256 - left} 128C${222 - left} ${226 - top} ${186 - left} ${256 - top} 128 ${256 - top}C${left + 70} ${256 - top} ${left + 34} ${226 - top} ${left} 128Z`,
  );
/** An open eye between its lids; the emoji set has only the bare eyeball. */
export const eye =
  body(almond(4, 36), 'slate', { depth: 10 }) +
  body(almond(28, 58), 'white', { depth: 9, strength: 0.7 }) +
  body(circle(128, 128, 56), 'teal', { depth: 10 }) +
  flat(circle(128, 128, 26), '#2b2350') +
  flat(circle(110, 108, 13), '#fff');
