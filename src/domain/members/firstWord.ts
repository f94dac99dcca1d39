import { trimmed } from '@/domain/records/storedTexts';

/** How a member is named on a button: by the first name alone. */
export function firstWord(name: string): string {
  return trimmed(name).split(/\s+/, 1)[0];
}
