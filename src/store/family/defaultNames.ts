import type { AppLanguage } from '@/core/languages';
import { tCore } from '@/core/texts';
import { isDefaultName } from '@/domain/members/names';
import { changeEach } from '@/domain/records/change';
import type { AppSnapshot } from '@/domain/records/snapshot';

/**
 * Gives the family another language. The names that the app itself gave to the space and to its user go with
 * it, from whatever language they are in; names that people chose stay.
 */
export function translateDefaultNames(snapshot: AppSnapshot, lng: AppLanguage): AppSnapshot {
  return {
    ...snapshot,
    language: lng,
    spaceName: isDefaultName(snapshot.spaceName, 'defaults.mySpace')
      ? tCore('defaults.mySpace', { lng })
      : snapshot.spaceName,
    members: changeEach(snapshot.members, (member) =>
      member.isCurrentUser && isDefaultName(member.name)
        ? {
            ...member,
            name: tCore('defaults.you', { lng }),
            initials: tCore('defaults.youInitials', { lng }),
          }
        : member,
    ),
  };
}
