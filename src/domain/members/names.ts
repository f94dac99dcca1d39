import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { tCore } from '@/core/texts';
import { isSyntheticAccountEmail } from '../records/accountEmail';
import type { MemberNameDisplayMode } from '../records/enumerations';
import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../records/storedTexts';

export interface NamedAccount {
  displayName?: string | null;
  email?: string | null;
}

/** Tells whether the app itself gave the name, in whichever language. */
export function isDefaultName(
  name: string | undefined,
  key: 'defaults.you' | 'defaults.mySpace' = 'defaults.you',
): boolean {
  return SUPPORTED_LOCALE_CODES.some((lng) => folded(tCore(key, { lng })) === folded(name));
}

/** Names an account by its display name, else by its address ("anna@…" is "Anna"), else by the fallback. */
export function deriveMemberDisplayName(account: NamedAccount, fallback?: string): string {
  const displayName = trimmed(account.displayName);
  if (displayName) return displayName;
  const email = trimmed(account.email);
  const mailbox = isSyntheticAccountEmail(email) ? '' : trimmed(email.split('@')[0]);
  if (mailbox) return mailbox.charAt(0).toUpperCase() + mailbox.slice(1);
  return fallback ?? tCore('defaults.member');
}

export function deriveMemberInitials(name: string): string {
  return firstLetters(name) || tCore('defaults.memberInitial');
}

/**
 * Writes the member's name as the family chose to see names. AVATAR_ONLY leaves it to the avatar, unless
 * `withoutAvatar` says that the text stands alone, as in a sentence.
 */
export function formatMemberDisplayName(
  member: FamilyMember,
  mode: MemberNameDisplayMode,
  withoutAvatar = false,
): string | undefined {
  const name = trimmed(member.name);
  const [firstName] = name.split(/\s+/, 1);
  switch (mode) {
    case 'FULL':
      return name;
    case 'FIRST_NAME':
      return firstName;
    case 'INITIALS':
      return shownInitials(name, member.initials);
    case 'AVATAR_ONLY':
      return withoutAvatar ? firstName : '';
    default:
      return undefined;
  }
}

/** What stands for a name where there is room for two letters: the initials that were entered, else its own. */
export function shownInitials(name: string, initials?: string | null): string {
  return trimmed(initials) || firstLetters(name) || '?';
}

/** The first letters of the first two words, in upper case; "" for a blank name. */
export function firstLetters(name: string): string {
  const words = trimmed(name).split(/\s+/).slice(0, 2);
  // By code point, so that an emoji at the start of a word stays whole.
  return words.map((word) => (Array.from(word)[0] ?? '').toUpperCase()).join('');
}
