import { tCore } from '@/core/texts';
import type { MedicationForm } from '../records/enumerations';
import { trimmed } from '../records/storedTexts';
import { COMBINATION_BRAND_PATTERNS } from './combinationBrands';
import {
  aliasMatchesNormalized,
  findSubstances,
  inEitherSpelling,
  normalizeText,
  WORD_END,
  WORD_START,
} from './matching';
import { type ClinicalSubstance, type DrugClass, findClinicalSubstance } from './substances';

/** Where a substance was found first. */
export type SubstanceSource = 'inn' | 'composition' | 'name' | 'brand';

export interface ActiveSubstance {
  /** The id of a known substance, or "raw:" and the words of the INN that no known one explains. */
  canonicalId: string;
  drugClasses: readonly DrugClass[];
  matchedFrom: SubstanceSource;
  /** In the language that was asked for, else in the one current at the moment of reading. */
  readonly displayNameRu: string;
}

export interface MedicineTexts {
  name: string;
  inn?: string | null;
  composition?: string | null;
  form?: MedicationForm | null;
}

const RAW_PREFIX = 'raw:';
const MIN_SEGMENT_LENGTH = 3;
const MIN_RAW_LENGTH = 4;

/** A comma between digits belongs to a dose: "2,5 мг". */
const SEGMENT_ENDS = /[+;/|]|(?<!\d),|,(?!\d)|(?<=\s)(?:и|і|және|with)(?=\s)/i;
const DOSE = wholeWords('\\d+(?:[.,]\\d+)?\\s*(?:мг|мкг|г|мл|ме|ед|ма|адз|хб|әб|бірл|%|mg|mcg|g|ml|iu)');
const PACK_WORDS = wholeWords(
  'форте|ретард|лонг|экспресс|ультра|плюс|детский|взрослый|солютаб|таблетки|капсулы|сироп|гель|мазь|крем|спрей|капли|раствор|порошок',
);
const PACK_NUMBER = /№\s*\d+/g;

/**
 * Finds what a medicine contains.
 *
 * 1. Its INN, its composition and its name are searched in this order, each for brands of several substances
 *    and then for single ones. A substance is listed once, as it was found first.
 * 2. Parts of the INN that no substance found explains count as substances of their own, so that two courses
 *    of something unknown are still recognised as the same.
 */
export function extractActiveSubstances(medicine: MedicineTexts, lng?: string): ActiveSubstance[] {
  const found = new Map<string, ActiveSubstance>();
  const add = (id: string, drugClasses: readonly DrugClass[], matchedFrom: SubstanceSource) => {
    if (found.has(id)) return;
    found.set(id, {
      canonicalId: id,
      drugClasses,
      matchedFrom,
      get displayNameRu() {
        return getSubstanceDisplayName(id, lng);
      },
    });
  };

  for (const source of ['inn', 'composition', 'name'] as const) {
    const text = normalizeText(medicine[source]);
    if (!text) continue;
    for (const { pattern, substanceIds } of COMBINATION_BRAND_PATTERNS) {
      if (!pattern.test(text)) continue;
      for (const id of substanceIds) {
        add(id, findClinicalSubstance(id)?.classes ?? [], source === 'name' ? 'brand' : source);
      }
    }
    for (const { id, classes } of findSubstances(text)) add(id, classes, source);
  }

  for (const segment of splitIngredientSegments(medicine.inn)) {
    if (segment.length < MIN_RAW_LENGTH) continue;
    const isExplained =
      findSubstances(segment).some(({ id }) => found.has(id)) ||
      [...found.values()].some(({ displayNameRu }) => aliasMatchesNormalized(segment, displayNameRu));
    if (!isExplained) add(RAW_PREFIX + segment, [], 'inn');
  }
  return [...found.values()];
}

/** Splits an INN into its ingredients, without doses and without words that only name the pack. */
export function splitIngredientSegments(inn: string | null | undefined): string[] {
  return trimmed(inn)
    .split(SEGMENT_ENDS)
    .map((piece) =>
      normalizeText(
        normalizeText(piece).replace(DOSE, ' ').replace(PACK_WORDS, ' ').replace(PACK_NUMBER, ' '),
      ),
    )
    .filter((segment) => segment.length >= MIN_SEGMENT_LENGTH);
}

export function getSubstanceDisplayName(id: string, lng?: string): string {
  if (id.startsWith(RAW_PREFIX)) {
    const words = id.slice(RAW_PREFIX.length);
    return words ? words.charAt(0).toUpperCase() + words.slice(1) : id;
  }
  const substance: ClinicalSubstance | undefined = findClinicalSubstance(id);
  return substance ? tCore(`clinical.substances.${substance.id}`, { ns: 'safety', lng }) : id;
}

function wholeWords(words: string): RegExp {
  return new RegExp(`${WORD_START}(?:${inEitherSpelling(words)})${WORD_END}`, 'gu');
}
