import { parseIsoDate } from '@/core/dates';
import type { WeightRecord } from '@/domain/records/care';

/** So few are shown whenever they were taken. */
const ALWAYS_SHOWN = 2;

/** Gives the weights of the last months, or all of them when there were none since. */
export function shownWeights(
  weights: readonly WeightRecord[],
  months: number,
  today: string,
): readonly WeightRecord[] {
  if (weights.length <= ALWAYS_SHOWN) return weights;
  const firstDay = monthsBefore(today, months);
  const recent = weights.filter(({ dateIso }) => dateIso >= firstDay);
  return recent.length > 0 ? recent : weights;
}

/** A day that the earlier month lacks counts on into the next one: three months before 31 May is 3 March. */
function monthsBefore(dateIso: string, months: number): string {
  const date = parseIsoDate(dateIso);
  if (!date) return dateIso;
  return new Date(Date.UTC(date.year, date.month - 1 - months, date.day)).toISOString().slice(0, 10);
}
