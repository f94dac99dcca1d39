export type TodayFocusPreset = 'ONLY_ME' | 'MY_CARE' | 'CUSTOM';

/** Whose intakes Today shows. */
export interface TodayFocusConfig {
  preset: TodayFocusPreset;
  /** Used with CUSTOM. */
  customMemberIds: string[];
}

/** Holds until the user chooses. It follows the family: whoever cares for nobody sees only himself. */
export const DEFAULT_TODAY_FOCUS: Readonly<TodayFocusConfig> = { preset: 'MY_CARE', customMemberIds: [] };

/** "FOCUS", "ONLY_ME" or a member's id. */
export type TodayQuickFilter = string;
