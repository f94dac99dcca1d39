import type { CatalogMedicine } from '@/data/server/types';
import { comparableName } from '@/domain/cabinet/courseNames';
import { OFFLINE_CATALOG_FORM_BY_LETTER, type OfflineCatalogRow } from './catalogueRow';
import { OFFLINE_MEDICINE_CATALOG } from './offlineCatalogue';

export interface OfflineCatalogMedicine extends CatalogMedicine {
  id: string;
  source: 'offline_top1000';
  confidence: number;
}

interface OfflineCatalogEntry {
  row: OfflineCatalogRow;
  nameNorm: string;
  innNorm: string;
  words: readonly string[];
  /** Name and substances, in which every word of a query must occur. */
  text: string;
}

const MIN_QUERY_LENGTH = 2;
const DEFAULT_LIMIT = 8;
/** The first rows are what most families have at home. */
const FAVOURED_ROWS = 220;
const FAVOUR = 25;
const LONGEST_COUNTED = 60;

let index: OfflineCatalogEntry[] | undefined;
let russianOrder: Intl.Collator | undefined;

/**
 * Finds medicines by name or active substance, best first. Of these the first that applies gives the score:
 *
 * 1. 1000: the query is the name.
 * 2. 800 less the name's length: the name begins with the query.
 * 3. 620 less the substances' length: they begin with the query.
 * 4. 480: a word of either begins with the query's first word.
 * 5. 350: the query stands within the name.
 * 6. 220: its words occur somewhere.
 */
export function searchOfflineMedicines(query: string, limit = DEFAULT_LIMIT): OfflineCatalogMedicine[] {
  const q = normalizeCatalogText(query);
  if (q.length < MIN_QUERY_LENGTH) return [];
  const tokens = q.split(' ');
  index ??= OFFLINE_MEDICINE_CATALOG.map(toEntry);
  russianOrder ??= new Intl.Collator('ru');
  const { compare } = russianOrder;

  return index
    .flatMap((entry, position) =>
      tokens.every((token) => entry.text.includes(token))
        ? [{ entry, score: scoreOf(entry, q, tokens[0] ?? q) + (position < FAVOURED_ROWS ? FAVOUR : 0) }]
        : [],
    )
    .sort((a, b) => b.score - a.score || compare(a.entry.nameNorm, b.entry.nameNorm))
    .slice(0, Math.max(1, limit))
    .map(({ entry, score }, place) => toMedicine(entry.row, score, place));
}

export const normalizeCatalogText = comparableName;

function toEntry(row: OfflineCatalogRow): OfflineCatalogEntry {
  const nameNorm = normalizeCatalogText(row[0]);
  const innNorm = normalizeCatalogText(row[1]);
  const text = innNorm ? `${nameNorm} ${innNorm}` : nameNorm;
  return { row, nameNorm, innNorm, text, words: text.split(/[\s\-+/(),]+/).filter(Boolean) };
}

function scoreOf({ nameNorm, innNorm, words }: OfflineCatalogEntry, q: string, firstToken: string): number {
  if (nameNorm === q) return 1000;
  if (nameNorm.startsWith(q)) return 800 - Math.min(nameNorm.length, LONGEST_COUNTED);
  if (innNorm.startsWith(q)) return 620 - Math.min(innNorm.length, LONGEST_COUNTED);
  if (words.some((word) => word.startsWith(firstToken))) return 480;
  return nameNorm.includes(q) ? 350 : 220;
}

function toMedicine(row: OfflineCatalogRow, score: number, place: number): OfflineCatalogMedicine {
  const [tradeName, inn, formLetter, dosageText, packSize] = row;
  return {
    id: `offline_${place}_${tradeName}`,
    source: 'offline_top1000',
    tradeName,
    displayName: dosageText ? `${tradeName} ${dosageText}` : tradeName,
    inn,
    ...(inn && { composition: inn }),
    formType: OFFLINE_CATALOG_FORM_BY_LETTER[formLetter],
    formDescription: '',
    dosageText,
    packSize,
    manufacturer: '',
    confidence: confidenceOf(score),
  };
}

function confidenceOf(score: number): number {
  if (score >= 800) return 0.96;
  return score >= 480 ? 0.88 : 0.78;
}
