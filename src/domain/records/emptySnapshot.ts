import { todayIso } from '@/core/dates';
import { localeToAppLanguage, normalizeToAppLanguage } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import { firstLetters } from '../members/names';
import { isSyntheticAccountEmail } from './accountEmail';
import type { FamilyMember } from './member';
import { DEFAULT_CALENDAR_SETTINGS, DEFAULT_FAMILY_SETTINGS, DEFAULT_REMINDER_SETTINGS } from './settings';
import type { AppSnapshot } from './snapshot';

export interface NewSnapshotAccount {
  userId?: string;
  email?: string;
  avatarBase64?: string | null;
}

/** Whether anything was entered that a family would miss. Settings and the user's own member don't count. */
export function holdsRecords(snapshot: AppSnapshot): boolean {
  const { members, medications, intakeSlots, cabinetMedicines, shoppingItems, careEvents, weightRecords } =
    snapshot;
  const lists = [medications, intakeSlots, cabinetMedicines, shoppingItems, careEvents, weightRecords];
  return members.length > 1 || lists.some((records) => records.length > 0);
}

/** A family of one: the user, organizer of an empty space. */
export function createEmptySnapshot(
  memberName?: string,
  spaceName?: string,
  account?: NewSnapshotAccount,
  language?: string,
): AppSnapshot {
  const appLanguage = normalizeToAppLanguage(language) ?? localeToAppLanguage(getActiveLocale());
  const isUnnamed = memberName === undefined;
  const name = isUnnamed ? tCore('defaults.you', { lng: appLanguage }) : memberName;
  const email = account?.email?.trim().toLowerCase() ?? '';

  const self: FamilyMember = {
    id: 'member_self',
    ...(account?.userId ? { accountUserId: account.userId } : {}),
    name,
    role: 'ORGANIZER',
    hasOwnDevice: true,
    contact: isSyntheticAccountEmail(email) ? '' : email,
    initials: (isUnnamed ? '' : firstLetters(name)) || tCore('defaults.youInitials', { lng: appLanguage }),
    isCurrentUser: true,
    isArchived: false,
    avatarBase64: account?.avatarBase64 ?? null,
    intakeVisibility: 'FAMILY_VIEW',
  };

  return {
    schemaVersion: 3,
    language: appLanguage,
    themeMode: 'SYSTEM',
    memberNameDisplayMode: 'FULL',
    lastActiveDateIso: todayIso(),
    spaceName: spaceName ?? tCore('defaults.mySpace', { lng: appLanguage }),
    members: [self],
    cabinetMedicines: [],
    medications: [],
    intakeSlots: [],
    shoppingItems: [],
    reminderSettings: { ...DEFAULT_REMINDER_SETTINGS },
    careEvents: [],
    weightRecords: [],
    calendarSettings: { ...DEFAULT_CALENDAR_SETTINGS },
    familySettings: { ...DEFAULT_FAMILY_SETTINGS },
  };
}
