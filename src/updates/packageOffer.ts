import { tCore } from '@/core/texts';
import type { ReleaseFile } from '@/data/server/releaseFile';
import { readFields, readNumber, readText } from '@/data/wire/readJson';
import type { PackageUpdate } from '@/domain/records/release';
import { normalizeChangelogItems } from './releaseNotes';

// Which package the app offers, and from where it may come. The release file is taken as it was received, so any
// field may hold anything.

const RELEASES_PATH = '/releases/';
const LOCAL_HOSTS = ['localhost', '127.0.0.1'];

/** Gives the release as an offer when it is newer than the running build and lies on the account server. */
export function evaluateAvailableApkUpdate(
  release: ReleaseFile | null,
  currentBuild: number,
  apiBaseUrl: string,
): PackageUpdate | null {
  const file = readFields<Record<keyof ReleaseFile, unknown>>(release);
  const { versionCode } = file;
  if (typeof versionCode !== 'number' || !Number.isInteger(versionCode) || !(versionCode > currentBuild)) {
    return null;
  }
  const downloadUrl = readText(file.downloadUrl, '').trim();
  if (isAbsolute(downloadUrl) && !isTrustedApkDownloadUrl(downloadUrl, apiBaseUrl)) return null;

  const versionName =
    readText(file.versionName, '') || tCore('updates.newVersionFallback', { ns: 'notifications' });
  const notes = typeof file.notes === 'string' ? file.notes : undefined;
  return {
    key: `apk:${versionCode}`,
    kind: 'apk-required',
    versionName,
    versionCode,
    sizeBytes: Math.max(0, readNumber(file.sizeBytes, 0)),
    downloadUrl: resolveAbsoluteDownloadUrl(downloadUrl, apiBaseUrl),
    sha256: readDigest(file.sha256)?.toLowerCase(),
    signerSha256: readDigest(file.signerSha256)?.toUpperCase(),
    updatedAt: readText(file.updatedAt, ''),
    fileName: readText(file.fileName, '') || `Kalvio-${versionName}-b${versionCode}.apk`,
    releaseTitle: readText(file.releaseTitle, '').trim() || undefined,
    notes,
    changelog: normalizeChangelogItems(file.changelog, notes),
    required: readFlag(file.required),
    requiresReinstall: readFlag(file.requiresReinstall),
  };
}

/** Tells whether an address lies among the releases of the account server. */
export function isTrustedApkDownloadUrl(url: string, apiBaseUrl: string): boolean {
  if (!URL.canParse(url) || !URL.canParse(apiBaseUrl)) return false;
  const address = new URL(url);
  const server = new URL(apiBaseUrl);
  const schemes = LOCAL_HOSTS.includes(server.hostname) ? ['https:', 'http:'] : ['https:'];
  return (
    schemes.includes(address.protocol) &&
    address.hostname === server.hostname &&
    address.port === server.port &&
    address.pathname.startsWith(RELEASES_PATH)
  );
}

/** Completes an address of the release file; what is empty or leads elsewhere becomes the newest package's address. */
export function resolveAbsoluteDownloadUrl(downloadUrl: string, apiBaseUrl: string): string {
  const base = apiBaseUrl.replace(/\/+$/, '');
  const wanted = downloadUrl.trim();
  const address = isAbsolute(wanted) ? wanted : `${base}${wanted.startsWith('/') ? '' : '/'}${wanted}`;
  return wanted && isTrustedApkDownloadUrl(address, base) ? address : `${base}${RELEASES_PATH}latest.apk`;
}

function isAbsolute(url: string): boolean {
  return /^https?:\/\//i.test(url);
}

/** Whatever stands there must match: a value that is no text must not read as "none given". */
function readDigest(value: unknown): string | undefined {
  return String(value ?? '').trim() || undefined;
}

function readFlag(value: unknown): boolean | undefined {
  return typeof value === 'boolean' ? value : undefined;
}
