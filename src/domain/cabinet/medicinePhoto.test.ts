/*
 * Checks which address a photo record resolves to and when the request for it carries the bearer
 * token. Both tables use one server address that ends in a slash, while the stored paths begin
 * with one, so the joined addresses also show that the slash isn't doubled.
 */
import { expect, it, test } from 'vitest';
import { resolveMedicinePhotoSource, resolveMedicinePhotoUri } from './medicinePhoto';

const SERVER = 'https://api.example/';

test.each([
  [{ photoBase64: ' data:image/png;base64,AA ', photoUrl: '/x' }, 'data:image/png;base64,AA'],
  [{ photoBase64: 'file:///photo.jpg' }, 'file:///photo.jpg'],
  [{ photoBase64: 'AAAA' }, 'data:image/jpeg;base64,AAAA'],
  [
    { photoBase64: ' ', photoUrl: '/v1/medicines/photos/ab12' },
    'https://api.example/v1/medicines/photos/ab12',
  ],
  [{ photoUrl: 'https://other.example/a.jpg' }, 'https://other.example/a.jpg'],
  [{ photoUrl: ' ' }, null],
  [undefined, null],
])('the photo of %o is at %s', (photo, uri) => {
  expect(resolveMedicinePhotoUri(photo, SERVER)).toBe(uri);
});

// The capital host passes because URL parsing lower-cases it. "abc" is one character short of the
// four that an id needs, and in the "@" row the server's name is mere user info before another
// host.
test.each([
  ['/v1/medicines/photos/ab-_1', true],
  ['https://API.example/v1/medicines/photos/ab121', true],
  ['/v1/medicines/photos/abc', false],
  ['/v1/medicines/photos/abcd/e', false],
  ['/v1/other/../medicines/photos/abcd', false],
  ['/v1/me', false],
  ['http://api.example/v1/medicines/photos/ab121', false],
  ['https://api.example.evil.example/v1/medicines/photos/ab121', false],
  ['https://api.example@evil.example/v1/medicines/photos/ab121', false],
  ['not an address', false],
])('%s gets the token: %s', (photoUrl, isSent) => {
  const source = resolveMedicinePhotoSource({ photoUrl }, SERVER, 'secret');
  expect(source?.headers).toEqual(isSent ? { Authorization: 'Bearer secret' } : undefined);
});

it('sends no headers without a token, and has no source without a photo', () => {
  // A blank token is trimmed to nothing.
  expect(resolveMedicinePhotoSource({ photoUrl: '/v1/medicines/photos/abcd' }, SERVER, ' ')).toEqual({
    uri: 'https://api.example/v1/medicines/photos/abcd',
  });
  expect(resolveMedicinePhotoSource({}, SERVER, 'secret')).toBeNull();
});
