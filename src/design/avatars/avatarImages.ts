// The pictures an avatar may show.
import type { ImageSourcePropType } from 'react-native';
import { trimmed } from '@/domain/records/storedTexts';
import { getKalvioPngAsset } from '../icons/iconPictures';

/** A picture of the app, or one at an address: a data, file, content or web address. */
export type AvatarImage = ImageSourcePropType;

/** The portraits that a member can be given by name. */
export const BUNDLED_AVATARS = {
  viza: getKalvioPngAsset('fallback_viza'),
  mama: getKalvioPngAsset('fallback_mama'),
  misha: getKalvioPngAsset('fallback_misha'),
  barsik: getKalvioPngAsset('fallback_barsik'),
  cat: getKalvioPngAsset('fam-pet-cat'),
  barsikHappy: getKalvioPngAsset('fam-pet-cat-happy'),
  dog: getKalvioPngAsset('fam-pet-dog'),
  dogHappy: getKalvioPngAsset('fam-pet-dog-happy'),
  person: getKalvioPngAsset('fallback_person'),
  pet: getKalvioPngAsset('fallback_pet'),
} as const;

const ADDRESS = /^(data:|file:|content:|https?:\/\/)/;

/** Turns a stored photo, an address or bare base64 data of a JPEG, into something that can be drawn. */
export function normalizeAvatarDataUri(photo?: string | null): { uri: string } | null {
  const text = trimmed(photo);
  if (!text) return null;
  return { uri: ADDRESS.test(text) ? text : `data:image/jpeg;base64,${text}` };
}

function addressOf(image: AvatarImage | null | undefined): string | undefined {
  return typeof image === 'object' && image !== null && 'uri' in image ? image.uri : undefined;
}

export function isSameImage(a: AvatarImage | null | undefined, b: AvatarImage | null | undefined): boolean {
  if (!a || !b) return false;
  return a === b || (addressOf(a) !== undefined && addressOf(a) === addressOf(b));
}

/** Whether it is somebody's own photo and no picture of the app, which may stand at an address as well. */
export function isPhoto(image: AvatarImage | null | undefined): boolean {
  const isBundled = Object.values(BUNDLED_AVATARS).some((bundled) => isSameImage(image, bundled));
  return !isBundled && ADDRESS.test(addressOf(image) ?? '');
}
