/*
 * Answers what is asked without an account: the health check, the release file and its package,
 * the page behind an invitation link, feedback and crash reports. The release file is derived from
 * the manifest built into the app. Its size and checksum are computed from the same buffer that
 * the download sends, so a client that checks them finds them right.
 */
import { createHash } from 'node:crypto';
import { embeddedReleaseManifest } from '@/core/embeddedReleaseManifest';
import type { ReleaseFile } from '@/data/server/releaseFile';
import { htmlPage } from './accounts/providerPages';
import type { Context } from './context';
import { CATALOGUE } from './medicineRoutes';
import type { Routes } from './routing';

/** Stands for a package: large enough to pass for one, and nothing that could be installed. */
const PACKAGE = Buffer.alloc(256 * 1024, 'Kalvio ');
/**
 * Both the route and the `downloadUrl` in the release file use this path, so they cannot drift
 * apart.
 */
const PACKAGE_PATH = '/releases/latest.apk';

/** What needs no sign-in. */
export function publicRoutes({ data, log, offersUpdate }: Context): Routes {
  return {
    'GET /health': () => ({
      version: 'stand-in',
      db: 'ok',
      catalog: { totalRecords: CATALOGUE.length + data.medicines.length },
      rapidOcrConfigured: false,
      smtpConfigured: false,
    }),

    'GET /releases/latest.json': () => releaseFile(offersUpdate),
    [`GET ${PACKAGE_PATH}`]: () =>
      new Response(PACKAGE, { headers: { 'Content-Type': 'application/vnd.android.package-archive' } }),

    'GET /join/:token': ({ path }) =>
      htmlPage(
        'Join a family in Kalvio',
        `<p>Enter this code in the app:</p><h2>${path.token.replace(/[^\w-]/g, '')}</h2>`,
      ),

    'POST /v1/feedback'({ body }) {
      data.feedback.push(body);
      log(`Feedback: ${JSON.stringify(body)}`);
    },

    'POST /v1/telemetry/crash': ({ body }) => log(`Crash report: ${JSON.stringify(body)}`),
  };
}

function releaseFile(offersUpdate: boolean): ReleaseFile {
  const { localized, versionCode, versionName, ...release } = embeddedReleaseManifest;
  return {
    ...release,
    ...localized.en,
    versionCode: offersUpdate ? versionCode + 1 : versionCode,
    versionName: offersUpdate ? `${versionName}.1` : versionName,
    downloadUrl: PACKAGE_PATH,
    sizeBytes: PACKAGE.length,
    sha256: createHash('sha256').update(PACKAGE).digest('hex'),
  };
}
