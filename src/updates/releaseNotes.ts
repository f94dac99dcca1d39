import { embeddedReleaseManifest } from '@/core/embeddedReleaseManifest';
import { appLanguageToLocale, type LocaleCode, normalizeToAppLocale } from '@/core/languages';
import { getActiveLocale } from '@/core/texts';
import { isPlainObject, type JsonObject, readFields, readText } from '@/data/wire/readJson';
import type { LocalizedReleaseEntry, ParsedReleaseNotes, ReleaseNotesSource } from '@/domain/records/release';

/*
 * What a release brings, in the user's language. Its notes come from the build itself, from the manifest of an
 * over-the-air update or from the release file on the server, so any field may hold anything.
 */

type Language = string | null | undefined;
type Localized = Record<string, LocalizedReleaseEntry>;

/** One bullet, dash or tick, or a number with its point or bracket; but not the start of "1.5 times faster". */
const LIST_MARKER = /^(?:[•*—✓✔-]+|\d+(?:\)|\.(?!\d)))\s*/;

/** Gives the items of a changelog without their bullets, each once; without items, the lines of the notes. */
export function normalizeChangelogItems(items: unknown, notes?: string | null): string[] {
  const listed = Array.isArray(items) ? items.filter((item) => typeof item === 'string') : [];
  const fromList = distinct(listed.map(withoutMarker));
  if (fromList.length > 0) return fromList;

  const text = textFrom(notes);
  if (text.includes('\n')) return distinct(text.split('\n').map(withoutMarker));
  if (!text.includes(';')) return distinct([withoutMarker(text)]);
  return distinct(text.split(';').map((piece) => capitalized(withoutMarker(piece))));
}

export function isLocalizedEntryNonEmpty(entry: unknown): entry is LocalizedReleaseEntry {
  if (!isPlainObject<LocalizedReleaseEntry>(entry)) return false;
  const { title, summary } = readEntry(entry);
  return Boolean(title || summary) || normalizeChangelogItems(entry.changelog).length > 0;
}

/** Finds the notes in a language, whatever form of it they are filed under ("en", "EN", "en-US"). */
export function lookupLocalizedEntry(localized: unknown, locale: LocaleCode): LocalizedReleaseEntry | null {
  if (!isPlainObject(localized)) return null;
  const own = localized[locale];
  if (isLocalizedEntryNonEmpty(own)) return own;
  const sameLanguage = Object.keys(localized).filter((key) => normalizeToAppLocale(key) === locale);
  return sameLanguage.map((key) => localized[key]).find(isLocalizedEntryNonEmpty) ?? null;
}

/**
 * Gives the notes in a language. Title and content each come from the first that has them: the language's own
 * notes, the English ones, those at the top level. The top level is Russian, so that Russian and English readers
 * are never given another language's notes instead.
 */
export function resolveReleaseNotes(
  source: ReleaseNotesSource,
  language?: Language,
): ParsedReleaseNotes | null {
  const locale = language?.trim() ? appLanguageToLocale(language) : getActiveLocale();
  const languages: LocaleCode[] = locale === 'ru' || locale === 'en' ? [locale] : [locale, 'en'];
  const entries = [...languages.map((code) => lookupLocalizedEntry(source.localized, code)), source];
  const notes = entries.flatMap((entry) => (entry ? readEntry(entry) : []));

  const title = notes.find((entry) => entry.title)?.title;
  const { summary, items } = notes.find((entry) => entry.summary || entry.items.length > 0) ?? { items: [] };
  if (!title && !summary && items.length === 0) return null;
  const { versionCode } = source;
  return {
    title,
    summary: summary || undefined,
    items,
    rawNotes: summary || undefined,
    versionName: textFrom(source.versionName) || undefined,
    versionCode: typeof versionCode === 'number' && versionCode > 0 ? versionCode : undefined,
    publishedAt: textFrom(source.publishedAt) || undefined,
  };
}

/** Reads the notes that an over-the-air update carries: an entry of our own, or what its build's configuration says. */
export function extractOtaReleaseNotesFromManifest(
  manifest: unknown,
  language?: Language,
): ParsedReleaseNotes | null {
  const { extra, metadata, createdAt } = readFields<JsonObject>(manifest);
  const details = readFields<JsonObject>(metadata);
  const { kalvioRelease, expoClient } = readFields<JsonObject>(extra);
  const release = readFields<JsonObject>(kalvioRelease);
  const build = readFields<JsonObject>(expoClient);
  return resolveReleaseNotes(
    {
      title: firstText(release.title, release.releaseTitle, details.releaseTitle),
      notes: firstText(release.notes, release.summary, details.releaseNotes, build.releaseNotes),
      changelog: release.changelog,
      localized: [release.localized, details.localized].find(isPlainObject<Localized>),
      versionName: firstText(release.versionName, build.version),
      versionCode: typeof release.versionCode === 'number' ? release.versionCode : undefined,
      publishedAt: firstText(release.publishedAt, createdAt),
    },
    language,
  );
}

/** What the installed release brought. */
export function getEmbeddedReleaseNotes(language?: Language): ParsedReleaseNotes | null {
  return resolveReleaseNotes(embeddedReleaseManifest, language);
}

function readEntry(entry: LocalizedReleaseEntry) {
  const summary = textFrom(entry.notes ?? entry.summary);
  return {
    title: textFrom(entry.releaseTitle ?? entry.title),
    summary,
    items: normalizeChangelogItems(entry.changelog, summary),
  };
}

function firstText(...candidates: unknown[]): string | undefined {
  return candidates.map((candidate) => (typeof candidate === 'string' ? candidate.trim() : '')).find(Boolean);
}

function textFrom(value: unknown): string {
  return readText(value, '').trim();
}

function withoutMarker(text: string): string {
  return text.trim().replace(LIST_MARKER, '').trim();
}

function capitalized(text: string): string {
  return text.slice(0, 1).toUpperCase() + text.slice(1);
}

/** Drops empty texts and those that differ from an earlier one only in their capitals. */
function distinct(texts: readonly string[]): string[] {
  const seen = new Set(['']);
  return texts.filter((text) => {
    const key = text.toLowerCase();
    return !seen.has(key) && seen.add(key);
  });
}
