import type { IconCategory, IconDefinition } from '../iconDefinition';

/** One row of a glyph table, without what follows from the rest. */
export interface Glyph {
  title: string;
  /** Only where it differs from the title. */
  label?: string;
  purpose: string;
  screens: string[];
  strokes: string[];
  /** The tint of the active icon: one of the strokes by its number, or a path of its own. */
  tint?: number | string;
  dots?: string;
}

export function defineGlyphs(category: IconCategory, glyphs: Record<string, Glyph>): IconDefinition[] {
  return Object.entries(glyphs).map(([id, { title, label, purpose, screens, strokes, tint, dots }]) => ({
    id,
    title,
    category,
    purpose,
    accessibilityLabel: label ?? title,
    screens,
    strokes,
    ...(tint !== undefined && { duotoneFills: [typeof tint === 'number' ? strokes[tint] : tint] }),
    ...(dots !== undefined && { solidFills: [dots] }),
  }));
}
