import { familyGlyphs } from './glyphs/family';
import { medicationFormGlyphs } from './glyphs/medicationForms';
import { navigationGlyphs } from './glyphs/navigation';
import { scheduleGlyphs } from './glyphs/schedule';
import { statusGlyphs } from './glyphs/statuses';
import { systemGlyphs } from './glyphs/system';
import type { IconDefinition } from './iconDefinition';

export const ALL_KALVIO_ICONS: readonly IconDefinition[] = [
  ...navigationGlyphs,
  ...medicationFormGlyphs,
  ...scheduleGlyphs,
  ...statusGlyphs,
  ...familyGlyphs,
  ...systemGlyphs,
];

/** Without a prototype: the keys also come out of stored families, and one may read "constructor". */
export const KALVIO_ICON_REGISTRY: Readonly<Partial<Record<string, IconDefinition>>> = Object.assign(
  Object.create(null),
  Object.fromEntries(ALL_KALVIO_ICONS.map((icon) => [icon.id, icon])),
);
