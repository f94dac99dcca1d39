import { readTypedNumber } from '@/core/numbers';
import { USUAL_PACK_SIZE } from '@/domain/doseRules';

/** At least 1; the usual size where nothing, 0 or no number was typed. */
export function readPackSize(text: string): number {
  const size = readTypedNumber(text);
  return size && Number.isFinite(size) ? Math.max(1, size) : USUAL_PACK_SIZE;
}

/** Nothing typed means one full pack, as does what is no number. */
export function readRemaining(text: string, packSize: number): number {
  const units = readTypedNumber(text);
  return text.trim() !== '' && Number.isFinite(units) ? Math.max(0, units) : packSize;
}

/** Gives null for what cannot be left in a pack. Here nothing typed means that nothing is left. */
export function readActivePackRemaining(text: string): number | null {
  const units = readTypedNumber(text);
  return Number.isFinite(units) && units >= 0 ? units : null;
}
