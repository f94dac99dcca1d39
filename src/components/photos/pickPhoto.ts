import { imagePicker } from '@/platform/imagePicker';
import type { PickedImage, PickOptions } from '@/platform/imagePicker/types';
import { permissions } from '@/platform/permissions';
import type { PermissionAnswer } from '@/platform/permissions/types';

export type PhotoSource = PickOptions['from'];

type NoPhoto =
  /** `canAskAgain` is false when only the system's settings can still give the permission. */
  | { ok: false; denied: true; canAskAgain: boolean; status: PermissionAnswer['status'] }
  /** The user backed out. */
  | { ok: false; cancelled: true };

/** `dataUri` goes as it is into a member's `avatarBase64`. */
export type AvatarPickResult = { ok: true; dataUri: string } | NoPhoto;

/** `base64` has no prefix. */
export type MedicinePhotoPickResult = { ok: true; base64?: string; uri: string } | NoPhoto;

const SOURCE_PERMISSION = { library: 'photos', camera: 'camera' } as const;

export const pickAvatarFromGallery = () => pickAvatar('library');
export const captureAvatarWithCamera = () => pickAvatar('camera');

export const pickMedicinePhotoFromGallery = (): Promise<MedicinePhotoPickResult> =>
  pickPhoto({ from: 'library', square: false, quality: 0.65 });
export const captureMedicinePhotoWithCamera = (): Promise<MedicinePhotoPickResult> =>
  pickPhoto({ from: 'camera', square: false, quality: 0.45 });

async function pickAvatar(from: PhotoSource): Promise<AvatarPickResult> {
  const photo = await pickPhoto({ from, square: true, quality: 0.55 });
  if (!photo.ok) return photo;
  return { ok: true, dataUri: photo.base64 ? `data:image/jpeg;base64,${photo.base64}` : photo.uri };
}

/** What the system's picker throws, such as for a file that is no picture, is the caller's to tell. */
async function pickPhoto(options: PickOptions): Promise<({ ok: true } & PickedImage) | NoPhoto> {
  const permission = SOURCE_PERMISSION[options.from];
  let answer = await permissions.read(permission);
  if (!answer.granted && answer.canAskAgain) answer = await permissions.request(permission);
  const { granted, ...refusal } = answer;
  if (!granted) return { ok: false, denied: true, ...refusal };

  const photo = await imagePicker.pick(options);
  return photo ? { ok: true, ...photo } : { ok: false, cancelled: true };
}
