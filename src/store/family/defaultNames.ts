import { type AppLanguage, SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { tCore } from '@/core/texts';
import { changeEach } from '@/domain/records/change';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { folded } from '@/domain/records/storedTexts';

/**
 * Gives the family another language. The names that the app itself gave to the space and to its user go with
 * it, from whatever language they are in; names that people chose stay.
 */
export function translateDefaultNames(snapshot: AppSnapshot, lng: AppLanguage): AppSnapshot {
  const isDefault = (name: string | undefined, key: 'defaults.mySpace' | 'defaults.you') =>
    SUPPORTED_LOCALE_CODES.some((locale) => folded(tCore(key, { lng: locale })) === folded(name));
  return {
    ...snapshot,
    language: lng,
    spaceName: isDefault(snapshot.spaceName, 'defaults.mySpace')
      ? tCore('defaults.mySpace', { lng })
      : snapshot.spaceName,
    members: changeEach(snapshot.members, (member) =>
      member.isCurrentUser && isDefault(member.name, 'defaults.you')
        ? {
            ...member,
            name: tCore('defaults.you', { lng }),
            initials: tCore('defaults.youInitials', { lng }),
          }
        : member,
    ),
  };
}
