import { getLocaleCandidates } from '@/platform/locale';
import { DEFAULT_LOCALE, type LocaleCode, normalizeToAppLocale } from './languages';

/** Gives what the device says about its language, most preferred first. */
export function collectEnvironmentLocaleCandidates(): string[] {
  return [...environmentCandidates()];
}

/** The formatting service is asked only when the device says nothing better: its start takes noticeable time. */
function* environmentCandidates(): Generator<string> {
  for (const read of [getLocaleCandidates, readFormattingLocale]) {
    yield* readOrNone(read).filter((text) => text.trim());
  }
}

/** Gives the first language of the device that is one of ours, else English. */
export function detectDeviceLocale(candidates: Iterable<unknown> = environmentCandidates()): LocaleCode {
  for (const candidate of candidates) {
    const locale = normalizeToAppLocale(candidate);
    if (locale) return locale;
  }
  return DEFAULT_LOCALE;
}

function readFormattingLocale(): string[] {
  return [Intl.DateTimeFormat().resolvedOptions().locale];
}

/** A source that fails says nothing; the next one is still asked. */
function readOrNone(read: () => string[]): string[] {
  try {
    return read();
  } catch {
    return [];
  }
}
