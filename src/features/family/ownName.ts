import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import { isDefaultName } from '@/domain/members/names';

/** Says behind the user's own name that it is his; as long as he has not chosen one, it says so itself. */
export function ownName(name: string, locale: LocaleCode): string {
  return isDefaultName(name) ? name : `${name} (${tCore('common.you', { ns: 'family', lng: locale })})`;
}
