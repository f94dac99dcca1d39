export type TodayFocusPreset = 'ONLY_ME' | 'MY_CARE' | 'CUSTOM';

/** Whose intakes Today shows. */
export interface TodayFocusConfig {
  preset: TodayFocusPreset;
  /** Used with CUSTOM. */
  customMemberIds: string[];
}

/** "FOCUS", "ONLY_ME" or a member's id. */
export type TodayQuickFilter = string;
