/*
 * Checks how build constants, the release record and fixed last values are layered into one
 * configuration, and how legal addresses are built. The cases hand their own constants to
 * `createAppConfig`; where a standard setting is expected, they compare with the shared
 * `appConfig` rather than spell the address out.
 */
import { expect, it } from 'vitest';
import { appConfig, buildLegalDocumentUrl, createAppConfig } from './appConfig';

const BUILD = { appVersion: '3.0.0', runtimeVersion: '3.0.0', extra: {} };

it('takes what the build says, and else the release record', () => {
  expect(createAppConfig(BUILD)).toMatchObject({
    appVersion: '3.0.0',
    runtimeVersion: '3.0.0',
    buildNumber: 41,
  });
  // The versions come from `embeddedReleaseManifest`, as does the 41 above, so a new release
  // record changes these expectations too. The build number arrives as text and becomes a number.
  expect(
    createAppConfig({ appVersion: null, runtimeVersion: null, extra: { buildNumber: '42' } }),
  ).toMatchObject({
    appVersion: '2.3.9',
    runtimeVersion: '2.3.8',
    buildNumber: 42,
  });
  expect(createAppConfig({ appVersion: null, runtimeVersion: null, extra: {} }, {})).toMatchObject({
    appVersion: '2.0.1',
    runtimeVersion: '2.0.0',
    buildNumber: 21,
  });
});

it('cuts trailing slashes off origins, and reads an empty setting as missing', () => {
  const extra = { apiBaseUrl: 'https://api.example//', legalOrigin: '' };
  expect(createAppConfig({ ...BUILD, extra })).toMatchObject({
    apiBaseUrl: 'https://api.example',
    legalOrigin: appConfig.legalOrigin,
  });
});

// The text 'false' is no boolean, so it is passed over and the channel decides.
it.each([
  [{}, true],
  [{ distributionChannel: 'rustore' }, false],
  [{ enableDirectApkUpdater: false }, false],
  [{ enableDirectApkUpdater: true, distributionChannel: 'rustore' }, true],
  [{ enableDirectApkUpdater: 'false' }, true],
])('with %j the app updates itself: %s', (extra, expected) => {
  expect(createAppConfig({ ...BUILD, extra }).enableDirectApkUpdater).toBe(expected);
});

it('names the language of a legal page when there is one', () => {
  expect(buildLegalDocumentUrl('/privacy', ' RU ')).toBe(`${appConfig.legalOrigin}/privacy?lang=ru`);
  expect(buildLegalDocumentUrl('/terms', ' ')).toBe(`${appConfig.legalOrigin}/terms`);
  expect(buildLegalDocumentUrl('/terms')).toBe(`${appConfig.legalOrigin}/terms`);
});
