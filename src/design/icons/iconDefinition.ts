/** The kind of thing that an icon stands for; its id begins with the prefix beside it. */
export type IconCategory =
  | 'navigation' // nav-
  | 'medication_form' // form-
  | 'schedule' // sched-
  | 'status' // status-
  | 'family' // fam-
  | 'system'; // sys-

/** A glyph of the icon set: path data on a grid of 24 by 24 units, in three layers, lowest first. */
export interface IconDefinition {
  id: string;
  title: string;
  category: IconCategory;
  purpose: string;
  /** What a screen reader says where the caller names nothing else. Russian in every language. */
  accessibilityLabel: string;
  /** Where the icon is meant to appear. */
  screens: string[];
  /** The soft fill of an active icon. */
  duotoneFills?: string[];
  strokes: string[];
  /** Dots in the colour of the strokes. */
  solidFills?: string[];
}
