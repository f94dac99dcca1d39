/*
 * Sums up the cabinet in one line of text, with archived medicines left out of both counts.
 */
import type { LocaleCode } from '@/core/languages';
import { cabinetText } from '../cabinetText';
import { type MedicineFacts, needsAttention } from '../medicineFacts';

/** Counts the medicines in use, and those that somebody should look after. */
export function cabinetSubtitle(cabinet: readonly MedicineFacts[], locale: LocaleCode): string {
  // Filtering comes before the check for emptiness, so a cabinet with nothing but archived
  // medicines reads as empty.
  const inUse = cabinet.filter(({ medicine }) => !medicine.isArchived);
  if (inUse.length === 0) return cabinetText('list.subtitleEmpty', locale);
  const items = cabinetText('list.itemsShort', locale, { count: inUse.length });
  const attention = inUse.filter(needsAttention).length;
  return attention > 0
    ? cabinetText('list.subtitleWithAttention', locale, { items, attention })
    : cabinetText('list.subtitleAllGood', locale, { items });
}
