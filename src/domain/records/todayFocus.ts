/** Whose intakes Today shows. */
export interface TodayFocusConfig {
  preset: 'ONLY_ME' | 'MY_CARE' | 'CUSTOM';
  /** Used with CUSTOM. */
  customMemberIds: string[];
}

/** "FOCUS", "ONLY_ME" or a member's id. */
export type TodayQuickFilter = string;
