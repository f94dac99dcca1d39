// Medicine forms, each with an outline of its own: they are told apart by shape before colour.
import { body, box, circle, ellipse, flat, gleam, line, outline, turned } from '../soft.mjs';

/**
 * The drop reaches from 1.5 * s above y to 1.35 * s below it and is 2 * s wide: drop(128, 168, 22)
 * runs from y 135 to about 198, inside the syrup's label, which ends at 206. The path carries no
 * colour, so it has to go through body or flat.
 */
const drop = (x, y, s) =>
  `<path d="M${x} ${y - 1.5 * s}C${x + 0.35 * s} ${y - 0.8 * s} ${x + s} ${y - 0.25 * s} ${x + s} ${y + 0.35 * s}A${s} ${s} 0 0 1 ${x - s} ${y + 0.35 * s}C${x - s} ${y - 0.25 * s} ${x - 0.35 * s} ${y - 0.8 * s} ${x} ${y - 1.5 * s}Z"/>`;

// Tablets and suppositories lie two by two; the catalogue parts the nearer one from the other by a gap.
export const farTablet =
  body(ellipse(182, 82, 62, 60), 'pink', { depth: 14 }) + line('M150 52L214 112', '#e0557f', 10);
/**
 * The score line's midpoint is the tablet's centre, x 94, y 154, so the two must move together.
 * Both tablets cover part of the same area, and the nearer one must be the later layer to lie on
 * top.
 */
export const nearTablet =
  body(circle(94, 154, 86), 'white', { depth: 20 }) + line('M46 126L142 182', '#a48fd6', 14);

export const syrup =
  body(box(92, 14, 72, 44, 12), 'white', { depth: 8 }) +
  body(
    outline(
      'M100 52H156V72C156 84 194 92 194 122V214C194 230 182 242 166 242H90C74 242 62 230 62 214V122C62 92 100 84 100 72Z',
    ),
    'amber',
    { depth: 16 },
  ) +
  body(box(62, 128, 132, 78, 6), 'cream', { depth: 6, strength: 0.6 }) +
  flat(drop(128, 168, 22), '#e3234f') +
  gleam(82, 112, 7, 16, 24, 0.6);

/**
 * The bulb starts at y -6, above the square, but the turn about x 128, y 110 brings its rounded
 * top down to about y 6. The same turn puts the glass tip near x 74, y 196, where the blue drop
 * covers it. That drop stays outside the turned group so that it hangs upright.
 */
export const drops =
  turned(
    32,
    body(box(96, -6, 64, 84, 30), 'red', { depth: 14 }) +
      body(box(84, 70, 88, 24, 10), 'white', { depth: 6 }) +
      body(
        outline(
          'M102 94H154V162C154 172 140 178 138 190L135 206C134 212 122 212 121 206L118 190C116 178 102 172 102 162Z',
        ),
        'sky',
        {
          depth: 10,
        },
      ),
    128,
    110,
  ) + body(drop(66, 206, 30), 'blue', { depth: 10 });

export const spray =
  body(
    outline(
      'M84 96H172C184 96 192 106 192 118V218C192 232 181 243 167 243H89C75 243 64 232 64 218V118C64 106 72 96 84 96Z',
    ),
    'white',
    {
      depth: 14,
    },
  ) +
  body(box(64, 146, 128, 56, 4), 'teal', { depth: 8, strength: 0.6 }) +
  body(box(90, 62, 76, 40, 10), 'blue', { depth: 8 }) +
  body(
    outline(
      'M96 22C96 15 101 10 108 10H154C164 10 172 18 172 28V50C172 56 168 60 162 60H106C100 60 96 56 96 50Z',
    ),
    'blue',
    { depth: 8 },
  ) +
  flat(circle(70, 34, 9) + circle(42, 18, 9) + circle(42, 50, 9) + circle(14, 34, 8), '#4aa6f5');

/**
 * Transforms work from the inside out: the parts are turned first, then scaled, then shifted.
 * After the turn the mouthpiece would reach about y 268, past the edge at 256; 268 * 0.9 + 6
 * brings it back to about 247. The gleam stands outside the group, so its numbers are final
 * positions.
 */
export const inhaler = `<g transform="translate(14 6) scale(0.9)">${turned(
  -10,
  body(box(96, 6, 84, 96, 20), 'silver', { depth: 12 }) +
    body(
      outline(
        'M76 66H190C200 66 208 74 208 84V216C208 232 196 244 180 244H54C38 244 26 232 26 216V192C26 180 34 172 46 172H70V84C70 74 66 66 76 66Z',
      ),
      'blue',
      { depth: 16 },
    ) +
    body(box(14, 164, 46, 88, 14), 'white', { depth: 8 }),
)}</g>${gleam(154, 106, 8, 28, -10, 0.5)}`;

/**
 * The orange band's slanted sides follow the taper of the tube about two units inside its edge, so
 * a change to the tube's slope needs the same change in the band.
 */
export const ointment = turned(
  38,
  body(outline('M74 8H182C190 8 196 14 196 22V40L170 186H86L60 40V22C60 14 66 8 74 8Z'), 'white', {
    depth: 14,
  }) +
    body(box(58, 6, 140, 32, 8), 'silver', { depth: 8 }) +
    body(outline('M69 78H187L178 132H78Z'), 'orange', { depth: 8, strength: 0.7 }) +
    body(box(92, 184, 72, 58, 14), 'orange', { depth: 10 }),
  128,
  126,
);

/**
 * The swirl ends at y 118 and the jar begins at 124. The rim, from 108 to 146, hides the gap
 * between them and so has to be drawn last.
 */
export const cream =
  body(
    outline('M60 118C48 86 88 84 96 62C102 44 128 18 150 28C164 34 142 44 158 60C172 74 208 84 196 118Z'),
    'white',
    { depth: 14 },
  ) +
  line('M86 98C110 110 150 108 172 92', '#c9bbe8', 8) +
  line('M108 68C122 78 142 76 152 66', '#c9bbe8', 7) +
  body(outline('M28 124H228V192C228 220 206 240 178 240H78C50 240 28 220 28 192Z'), 'pink', { depth: 16 }) +
  body(box(18, 108, 220, 38, 18), 'white', { depth: 9 });

/**
 * The turn swings the sachet's lower left corner from y 156 down to about 197, into the heap,
 * which is why the heap is drawn before it.
 */
export const powder =
  body(
    outline(
      'M36 222C58 172 92 168 128 196C164 168 202 178 222 222C228 236 220 242 208 242H50C38 242 30 236 36 222Z',
    ),
    'silver',
    { depth: 12 },
  ) +
  turned(
    -34,
    body(box(84, 6, 104, 150, 10), 'green', { depth: 12 }) +
      body(box(84, 6, 104, 24, 8), 'white', { depth: 6 }) +
      flat(box(104, 58, 64, 44, 22), '#fff', 0.92),
    128,
    100,
  ) +
  flat(circle(66, 166, 8) + circle(90, 180, 7) + circle(50, 190, 7) + circle(84, 152, 6), '#a9abc8');

/**
 * The liquid keeps 12 units clear of the beaker's sides and foot. The scale marks stand 38 units
 * apart and come after the liquid, since three of the four lie below its surface and would be
 * covered.
 */
export const solution =
  body(outline('M50 36H206V206C206 226 192 240 172 240H84C64 240 50 226 50 206Z'), 'white', {
    depth: 10,
    strength: 0.9,
  }) +
  body(
    outline('M62 110C92 92 120 128 194 106V202C194 218 184 228 168 228H88C72 228 62 218 62 202Z'),
    'blue',
    { depth: 14 },
  ) +
  body(box(34, 18, 188, 32, 16), 'sky', { depth: 8 }) +
  line('M194 80H168M194 118H152M194 156H168M194 194H152', '#3a2f8c', 9) +
  gleam(84, 156, 8, 32, 0, 0.55);

const torpedo = outline(
  'M60 100C60 54 86 16 128 8C170 16 196 54 196 100V206C196 224 182 238 164 238H92C74 238 60 224 60 206Z',
);
/**
 * The shape is turned before it is squeezed and moved; another order of transforms would put it
 * elsewhere. Its middle lands near x 173, y 93, and that of the nearer one, which is also larger,
 * near x 88, y 145.
 */
export const farSuppository = `<g transform="translate(92 4) scale(0.62 0.72) rotate(24 128 128)">${body(torpedo, 'pink', { depth: 20 })}</g>`;
export const nearSuppository = `<g transform="translate(-6 44) scale(0.72 0.82) rotate(24 128 128)">${body(torpedo, 'white', { depth: 20 })}${line('M76 176H180', '#b9a9e0', 9)}</g>`;

export const vitamins =
  body(box(56, 10, 144, 56, 16), 'white', { depth: 10 }) +
  body(
    outline(
      'M66 62H190C206 62 216 74 216 90V212C216 230 203 242 186 242H70C53 242 40 230 40 212V90C40 74 50 62 66 62Z',
    ),
    'orange',
    {
      depth: 16,
    },
  ) +
  body(box(40, 104, 176, 100, 6), 'white', { depth: 6, strength: 0.6 }) +
  body(outline('M84 174C84 134 116 118 174 120C178 164 156 192 122 190C108 189 96 184 84 174Z'), 'green', {
    depth: 9,
  }) +
  line('M80 192C96 166 116 150 142 140', '#0b7d50', 8);

/**
 * The ear loops end 6 to 8 units inside the mask's edge, so drawing them first lets the mask hide
 * their ends.
 */
export const consumable =
  line('M52 96C6 92 4 158 54 164M204 96C250 92 252 158 202 164', '#8fa3dc', 11) +
  body(
    outline(
      'M46 84C74 80 98 58 128 58C158 58 182 80 210 84V164C210 178 176 210 128 210C80 210 46 178 46 164Z',
    ),
    'sky',
    { depth: 14 },
  ) +
  line('M68 112C100 102 156 102 188 112M68 138H188M72 166C104 176 152 176 184 166', '#5f86dd', 8);
