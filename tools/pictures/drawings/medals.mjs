// The medal of an achievement: a ribbon, a gold rim and a coloured field that the picture of the deed stands on.
import { body, circle, outline } from '../soft.mjs';

const ribbon = body(
  outline(
    'M70 150L44 240C42 248 50 254 57 249L92 228L116 250C122 255 130 252 131 244L134 160ZM186 150L212 240C214 248 206 254 199 249L164 228L140 250C134 255 126 252 125 244L122 160Z',
  ),
  'red',
  { depth: 10 },
);

export const medal = (field) =>
  ribbon +
  body(circle(128, 108, 104), 'gold', { depth: 12 }) +
  body(circle(128, 108, 82), field, { depth: 10, strength: 0.8 });
