/*
 * Checks which package the app offers and from which addresses it may come. The address rules are
 * tried first by themselves, then through the completion of relative addresses, and last through
 * whole release records, including malformed ones. All of it is plain computation on the
 * arguments, apart from the fallback name, which is taken from the app's texts.
 */
import { expect, it } from 'vitest';
import {
  evaluateAvailableApkUpdate,
  isTrustedApkDownloadUrl,
  resolveAbsoluteDownloadUrl,
} from './packageOffer';

const BASE = 'https://kalvio.test';
const STANDARD = `${BASE}/releases/latest.apk`;

// Addresses are compared after parsing, which lowers the host's case, drops the default port 443
// and resolves "..", also when written as %2e%2e; so /releases/../v1/a.apk counts as /v1/a.apk.
// What stands before an @ is user information, not the host. The path of the base is not
// considered: with /api as base, /releases/ must still come first.
it.each([
  ['https://kalvio.test/releases/a.apk', BASE, true],
  ['https://KALVIO.test:443/releases/a.apk', BASE, true],
  ['http://kalvio.test/releases/a.apk', BASE, false],
  ['https://kalvio.test:8443/releases/a.apk', BASE, false],
  ['https://evil.test/releases/a.apk', BASE, false],
  ['https://kalvio.test@evil.test/releases/a.apk', BASE, false],
  ['https://kalvio.test/releases/../v1/a.apk', BASE, false],
  ['https://kalvio.test/releases/%2e%2e/v1/a.apk', BASE, false],
  ['https://kalvio.test/releases', BASE, false],
  ['https://kalvio.test/api/releases/a.apk', `${BASE}/api`, false],
  ['https://kalvio.test/releases/a.apk', `${BASE}/api`, true],
  ['http://localhost:8080/releases/a.apk', 'http://localhost:8080', true],
  ['http://localhost/releases/a.apk', 'http://localhost:8080', false],
  ['ftp://127.0.0.1/releases/a.apk', 'http://127.0.0.1', false],
  ['nonsense', BASE, false],
  ['https://kalvio.test/releases/a.apk', 'nonsense', false],
])('whether %s belongs to the server %s: %s', (url, base, expected) => {
  expect(isTrustedApkDownloadUrl(url, base)).toBe(expected);
});

// An address starting with // is not taken as absolute but appended to the base, which gives a
// path that begins with //evil.test and so falls back to the newest package.
it.each([
  ['', `${BASE}//`, STANDARD],
  ['releases/a.apk', BASE, `${BASE}/releases/a.apk`],
  [' /releases/a.apk ', `${BASE}/`, `${BASE}/releases/a.apk`],
  ['/v1/a.apk', BASE, STANDARD],
  ['//evil.test/releases/a.apk', BASE, STANDARD],
  ['HTTPS://kalvio.test/releases/a.apk', BASE, 'HTTPS://kalvio.test/releases/a.apk'],
  ['https://evil.test/releases/a.apk', BASE, STANDARD],
  ['releases/a.apk', `${BASE}/api`, `${BASE}/api/releases/latest.apk`],
])('completes "%s" on %s to %s', (url, base, expected) => {
  expect(resolveAbsoluteDownloadUrl(url, base)).toBe(expected);
});

it('describes a newer release', () => {
  const release = {
    versionCode: 42,
    versionName: '2.4.0',
    downloadUrl: '/releases/a.apk',
    sizeBytes: 5_000_000,
    sha256: ' AB12 ',
    signerSha256: 'cd:34',
    releaseTitle: ' Title ',
    notes: 'one; two',
    requiresReinstall: true,
  };
  // The digests are trimmed and brought to one case each, and the changelog is made from the notes
  // because the release has none. toEqual overlooks keys that are undefined, such as the missing
  // "required" flag.
  expect(evaluateAvailableApkUpdate(release, 41, BASE)).toEqual({
    key: 'apk:42',
    kind: 'apk-required',
    versionName: '2.4.0',
    versionCode: 42,
    sizeBytes: 5_000_000,
    downloadUrl: `${BASE}/releases/a.apk`,
    sha256: 'ab12',
    signerSha256: 'CD:34',
    updatedAt: '',
    fileName: 'Kalvio-2.4.0-b42.apk',
    releaseTitle: 'Title',
    notes: 'one; two',
    changelog: ['One', 'Two'],
    requiresReinstall: true,
  });
});

// A foreign absolute address withdraws the whole offer here, whereas resolveAbsoluteDownloadUrl
// alone would replace it by the newest package.
it.each([
  ['as old as the running build', { versionCode: 41 }],
  ['without a build number', { versionName: '9.0' }],
  ['with a build number that is none', JSON.parse('{ "versionCode": "42" }')],
  ['that lies elsewhere', { versionCode: 42, downloadUrl: 'https://evil.test/releases/a.apk' }],
  ['that is no record', JSON.parse('["42"]')],
])('offers no release %s', (_case, release) => {
  expect(evaluateAvailableApkUpdate(release, 41, BASE)).toBeNull();
});

it('a release without a name is offered all the same, and a spoilt digest stays one that must match', () => {
  // JSON.parse returns an untyped value, which lets the test pass fields of the wrong kind.
  // Dropping the odd digests would look like a release that gives none.
  const spoilt = JSON.parse('{ "versionCode": 42, "sha256": 12, "signerSha256": {}, "changelog": "new" }');
  expect(evaluateAvailableApkUpdate(spoilt, 41, BASE)).toMatchObject({
    versionName: 'new version',
    fileName: 'Kalvio-new version-b42.apk',
    downloadUrl: STANDARD,
    sizeBytes: 0,
    sha256: '12',
    signerSha256: '[OBJECT OBJECT]',
    changelog: [],
  });
});
