import { beforeEach, expect, it, vi } from 'vitest';
import { imagePicker } from '@/platform/imagePicker';
import { permissions } from '@/platform/permissions';
import type { PermissionAnswer } from '@/platform/permissions/types';
import {
  captureAvatarWithCamera,
  captureMedicinePhotoWithCamera,
  pickAvatarFromGallery,
  pickMedicinePhotoFromGallery,
} from './pickPhoto';

const granted: PermissionAnswer = { granted: true, status: 'granted', canAskAgain: true };
const undecided: PermissionAnswer = { granted: false, status: 'undetermined', canAskAgain: true };
const refused: PermissionAnswer = { granted: false, status: 'denied', canAskAgain: true };
const refusedForGood: PermissionAnswer = { granted: false, status: 'denied', canAskAgain: false };

const read = vi.spyOn(permissions, 'read');
const request = vi.spyOn(permissions, 'request');
const pick = vi.spyOn(imagePicker, 'pick');

beforeEach(() => {
  vi.resetAllMocks();
  read.mockResolvedValue(granted);
  pick.mockResolvedValue({ uri: 'file:///photo.png', base64: 'AAAA' });
});

it.each([
  ['granted before', granted, null, { ok: true }],
  ['granted on request', undecided, granted, { ok: true }],
  ['refused on request', undecided, refused, { ok: false, denied: true, canAskAgain: true }],
  ['refused for good on request', undecided, refusedForGood, { ok: false, denied: true, canAskAgain: false }],
  ['refused for good before', refusedForGood, null, { ok: false, denied: true, canAskAgain: false }],
])('asks only where it can help: %s', async (_, before, after, result) => {
  read.mockResolvedValue(before);
  if (after) request.mockResolvedValue(after);
  expect(await captureAvatarWithCamera()).toMatchObject(result);
  expect(request.mock.calls).toEqual(after ? [['camera']] : []);
  expect(pick).toHaveBeenCalledTimes(result.ok ? 1 : 0);
});

it.each([
  [pickAvatarFromGallery, 'photos', { from: 'library', square: true, quality: 0.55 }],
  [captureAvatarWithCamera, 'camera', { from: 'camera', square: true, quality: 0.55 }],
  [pickMedicinePhotoFromGallery, 'photos', { from: 'library', square: false, quality: 0.65 }],
  [captureMedicinePhotoWithCamera, 'camera', { from: 'camera', square: false, quality: 0.45 }],
])('%o opens its own picker', async (operation, permission, options) => {
  await operation();
  expect(read).toHaveBeenCalledWith(permission);
  expect(pick).toHaveBeenCalledWith(options);
  pick.mockResolvedValue(null);
  expect(await operation()).toEqual({ ok: false, cancelled: true });
});

it('gives the picture itself, or its address where the picker has no data', async () => {
  expect(await pickAvatarFromGallery()).toEqual({ ok: true, dataUri: 'data:image/jpeg;base64,AAAA' });
  expect(await pickMedicinePhotoFromGallery()).toEqual({
    ok: true,
    base64: 'AAAA',
    uri: 'file:///photo.png',
  });
  pick.mockResolvedValue({ uri: 'file:///photo.png' });
  expect(await pickAvatarFromGallery()).toEqual({ ok: true, dataUri: 'file:///photo.png' });
  expect(await pickMedicinePhotoFromGallery()).toEqual({ ok: true, uri: 'file:///photo.png' });
});
