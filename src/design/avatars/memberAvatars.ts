// Which picture stands for a member or the account.
import { type TextOptions, tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { getKalvioPngAsset } from '../icons/iconPictures';
import { type AvatarImage, BUNDLED_AVATARS, normalizeAvatarDataUri } from './avatarImages';
import { resolvePetSpeciesIcon } from './petSpecies';

/** The part of a member that its picture depends on; a form passes what it has so far. */
export interface AvatarMember
  extends Partial<
    Pick<FamilyMember, 'id' | 'name' | 'role' | 'avatarBase64' | 'avatarIconKey' | 'avatarLocalKey'>
  > {
  petMeta?: { species?: string; breed?: string };
}

type Portrait = keyof typeof BUNDLED_AVATARS;

function isPortrait(key: string): key is Portrait {
  return Object.hasOwn(BUNDLED_AVATARS, key);
}

function isPet(member: AvatarMember): boolean {
  return member.role === 'PET_NO_DEVICE' || Boolean(member.petMeta?.species);
}

/** What the demo family and families without photos are recognised by. */
function hintOf({ id = '', name = '' }: AvatarMember): string {
  return `${id} ${name}`.toLowerCase();
}

/** Whole words: neither Мамаев nor Жанна is meant. */
const wordsOf = (words: string) => new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, 'u');
const MAMA = wordsOf('мама|мамаша|маман|маманя|елена|mama|elena');
const MISHA = wordsOf('миша|мишаня|мишанька|misha');
const ANNA = wordsOf('г?анна|viza');

function petImage(member: AvatarMember): AvatarImage | null {
  const icon = resolvePetSpeciesIcon(member);
  if (icon === 'fam-pet') return BUNDLED_AVATARS.pet;
  if (icon === 'fam-pet-cat' && /барсик|barsik/.test(hintOf(member))) return BUNDLED_AVATARS.barsik;
  return getKalvioPngAsset(icon) ?? BUNDLED_AVATARS.pet;
}

function personImage(member: AvatarMember): AvatarImage | null {
  const hint = hintOf(member);
  if (/бабушк(?!ин)|grandmother/.test(hint)) {
    return getKalvioPngAsset('fam-grandmother') ?? BUNDLED_AVATARS.mama;
  }
  if (/дедушк(?!ин)|grandfather/.test(hint)) {
    return getKalvioPngAsset('fam-grandfather') ?? getKalvioPngAsset('fam-senior');
  }
  if (MAMA.test(hint)) return BUNDLED_AVATARS.mama;
  if (MISHA.test(hint)) return BUNDLED_AVATARS.misha;
  if (ANNA.test(hint)) return BUNDLED_AVATARS.viza;
  if (member.role === 'CHILD_NO_DEVICE') return getKalvioPngAsset('fam-child') ?? BUNDLED_AVATARS.misha;
  if (member.role === 'ADULT_NO_DEVICE') return getKalvioPngAsset('fam-senior') ?? BUNDLED_AVATARS.person;
  return null;
}

/**
 * The picture of a member, or null where the caller draws initials.
 *  1. The own photo.
 *  2. The icon chosen as avatar.
 *  3. The portrait chosen by name.
 *  4. A pet's species.
 *  5. What a person's name and role suggest.
 */
export function resolveMemberAvatarSource(member?: AvatarMember | null): AvatarImage | null {
  if (!member) return null;
  const photo = normalizeAvatarDataUri(member.avatarBase64);
  if (photo) return photo;
  const chosenIcon = member.avatarIconKey && getKalvioPngAsset(member.avatarIconKey);
  if (chosenIcon) return chosenIcon;
  const portrait = member.avatarLocalKey;
  if (portrait && isPortrait(portrait)) return BUNDLED_AVATARS[portrait];
  return isPet(member) ? petImage(member) : personImage(member);
}

/** The account's own photo, else the picture of the account's member. */
export function resolveAccountAvatarSource(
  accountPhoto?: string | null,
  member?: AvatarMember | null,
): AvatarImage | null {
  return normalizeAvatarDataUri(accountPhoto) ?? resolveMemberAvatarSource(member);
}

/** Whether a member is shown with the cat that reacts to taps. */
export function isCatMember(member?: AvatarMember | null): boolean {
  if (!member || !isPet(member)) return false;
  if (member.avatarIconKey) return member.avatarIconKey === 'fam-pet-cat';
  if (member.avatarLocalKey === 'barsik' && !trimmed(member.avatarBase64)) return true;
  return resolvePetSpeciesIcon(member) === 'fam-pet-cat';
}

export type AvatarCategory = 'human' | 'pet' | 'preset' | 'custom';

export function getAvatarCategoryLabel(category: AvatarCategory, language?: TextOptions['lng']): string {
  return tCore(`avatars.categories.${category}`, { ns: 'safety', lng: language });
}
