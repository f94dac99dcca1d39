import { trimmed } from '../records/storedTexts';

/** A cabinet medicine, or anything else that carries its photo. */
export interface MedicinePhoto {
  photoBase64?: string | null;
  photoUrl?: string | null;
}

export interface MedicinePhotoSource {
  uri: string;
  headers?: { Authorization: string };
}

const PHOTO_PATH = /^\/v1\/medicines\/photos\/[\w-]{4,64}$/;

/** Gives the photo's address: an own picture before the catalogue's. */
export function resolveMedicinePhotoUri(
  photo: MedicinePhoto | null | undefined,
  apiBaseUrl: string,
): string | null {
  const own = trimmed(photo?.photoBase64);
  if (own) return /^(data:|file:|http)/.test(own) ? own : `data:image/jpeg;base64,${own}`;
  const address = trimmed(photo?.photoUrl);
  return address.startsWith('/') ? apiBaseUrl.replace(/\/+$/, '') + address : address || null;
}

/**
 * Gives the photo with the credentials that its request may carry. Addresses come from other devices and
 * from the catalogue, so the token goes to the account server's own photos and nowhere else.
 */
export function resolveMedicinePhotoSource(
  photo: MedicinePhoto | null | undefined,
  apiBaseUrl: string,
  accessToken?: string | null,
): MedicinePhotoSource | null {
  const uri = resolveMedicinePhotoUri(photo, apiBaseUrl);
  if (uri === null) return null;
  const token = trimmed(accessToken);
  return token && isOwnPhoto(uri, apiBaseUrl)
    ? { uri, headers: { Authorization: `Bearer ${token}` } }
    : { uri };
}

function isOwnPhoto(uri: string, apiBaseUrl: string): boolean {
  // Parsing resolves "..", so it must be looked for in the text.
  if (uri.includes('..')) return false;
  const address = parseUrl(uri);
  const server = parseUrl(apiBaseUrl);
  return !!address && !!server && address.origin === server.origin && PHOTO_PATH.test(address.pathname);
}

function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}
