import { expect, it } from 'vitest';
import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import { ownName } from './ownName';

it.each(SUPPORTED_LOCALE_CODES)('who has not given a name yet is not called "You (You)" (%s)', (locale) => {
  // The family may have been started in any language.
  for (const language of SUPPORTED_LOCALE_CODES) {
    const [unnamed] = createEmptySnapshot(undefined, undefined, undefined, language).members;
    expect(ownName(unnamed.name, locale)).toBe(unnamed.name);
  }
  expect(ownName('Anna', locale)).toMatch(/^Anna \(.+\)$/);
});
